#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"
#include "ui/UIScreen.h"

namespace bingo {

class AvatarModule;
class RewardRows;

// Both popups only show rewards that the server has already paid.

// The bonus for the time in the lead.
class PopupGameEventRewardBonus : public Popup {
  public:
    static bool HasReward(const BnEventDto& event);  // if false, Setup throws
    void Setup(const GameEventPtr& event);

    Ref<Label> LabelTitle, LabelSubtitle, LabelRewardTitle, LabelRewardQuantity;
    Ref<Sprite> ImageRewardType;
    Ref<SceneObject> IconAnchor;

  private:
    Ref<Sprite> _icon;  // taken from a pool
};

// The reward for a rank in a ranked event, otherwise for finishing the event.
class PopupGameEventRewardProcessed : public Popup {
  public:
    void Setup(GameEventPtr event);
    void OnButtonContext();  // shares the success; for a child, only closes

    Ref<Label> LabelTitle, LabelSubtitle, LabelButtonContext;
    Ref<RewardRows> Rewards;
    Ref<AvatarModule> AvatarSelf;

  private:
    GameEventPtr _event;
};

}  // namespace bingo
