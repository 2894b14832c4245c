#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"
#include "ui/TimeLeft.h"
#include "ui/UIScreen.h"

namespace bingo {

class AvatarModule;
class GameEventLeaderboardPanel;
class RewardRows;
class UiButtonSpinner;

// A popup that invites to an event: what it pays, and how long it lasts. When that time runs out, it gives
// way to PopupGameEventExpired.
class PopupEventInvitation : public Popup {
  public:
    Ref<Label> LabelTitle, LabelTimeLeft;
    Ref<SceneObject> PanelTimeLeft;
    std::string TimeLeftKey;  // for a day and more
    Ref<RewardRows> Rewards;
    Ref<SceneObject> PanelNoRewards;               // in their place, where it only pays for the lead
    Ref<SceneObject> RewardCheck;                  // he has had all that it pays for finishing
    Ref<SceneObject> AccessButton, AccessMessage;  // the second until events are unlocked

  protected:
    void ShowEvent(const GameEventPtr& event, const std::string& titleKeyPattern);
    void GiveWayToExpired();
    virtual bool IsBusy() const { return false; }

    GameEventPtr _event;

  private:
    void Tick();

    EventTimeText _timeText;
};

// Announces the current event on the story map.
class PopupGameEventInterstitial : public PopupEventInvitation {
  public:
    void Setup(const GameEventPtr& event);
    void OnSelectedGoToEvent();

    Ref<Label> LabelSubtitle;
    Ref<Sprite> ImageBadge;
    Ref<AvatarModule> AvatarSelf;
};

// The rules and the price of an event, and the way into it.
class PopupGameEventRules : public PopupEventInvitation {
  public:
    void Setup(const GameEventPtr& event);
    void OnSelectedJoinEvent();

    Ref<Label> LabelRuleA, LabelRuleB, LabelRewardTitle, LabelEntryCost;
    Ref<SceneObject> PanelEntryCost;
    Ref<Sprite> ImageEntryItem;
    Ref<UiButtonSpinner> ButtonJoin;
    Ref<GameEventLeaderboardPanel> Leaderboard;

  private:
    static Routine<> Join(Ref<PopupGameEventRules> popup, GameEventPtr event);
    bool IsBusy() const override { return _isJoining; }

    bool _isJoining = false;
};

}  // namespace bingo
