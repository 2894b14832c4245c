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

// A popup that invites the player to an event, with its rewards and the time left. When the time runs out,
// PopupGameEventExpired takes its place.
class PopupEventInvitation : public Popup {
  public:
    Ref<Label> LabelTitle, LabelTimeLeft;
    Ref<SceneObject> PanelTimeLeft;
    std::string TimeLeftKey;  // text key while a day or more is left; then a countdown is shown
    Ref<RewardRows> Rewards;
    Ref<SceneObject> PanelNoRewards;               // instead of Rewards, if only time in the lead is rewarded
    Ref<SceneObject> RewardCheck;                  // all rewards for finishing were already won
    Ref<SceneObject> AccessButton, AccessMessage;  // the message shows until events are unlocked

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

// The rules and the price of an event, with a button to join it.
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
