#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"
#include "ui/UIScreen.h"

namespace bingo {

class AvatarModule;
class RewardRows;

// Both only tell of what the server has paid already.

// For the time that he has held the lead.
class PopupGameEventRewardBonus : public Popup {
  public:
    static bool HasReward(const BnEventDto& event);  // else there is nothing to show
    void Setup(const GameEventPtr& event);

    Ref<Label> LabelTitle, LabelSubtitle, LabelRewardTitle, LabelRewardQuantity;
    Ref<Sprite> ImageRewardType;
    Ref<SceneObject> IconAnchor;

  private:
    Ref<Sprite> _icon;  // of a pool
};

// For a rank where the event is a ranked one, else for finishing it.
class PopupGameEventRewardProcessed : public Popup {
  public:
    void Setup(GameEventPtr event);
    void OnButtonContext();  // shares it; a child only closes it

    Ref<Label> LabelTitle, LabelSubtitle, LabelButtonContext;
    Ref<RewardRows> Rewards;
    Ref<AvatarModule> AvatarSelf;

  private:
    GameEventPtr _event;
};

}  // namespace bingo
