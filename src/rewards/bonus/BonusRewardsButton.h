#pragma once
#include "online/records/ItemTx.h"
#include "platform/scene/Tweens.h"

namespace bingo {

// The bonus on the map: it counts down, is collected, and offers a second one for an advert. While it isn't
// ready, it leads to the store.
class BonusRewardsButton : public Component {
  public:
    Ref<SceneObject> labelButtonCollect, panelRewardItemVfx;  // while it is ready
    Ref<Label> labelButtonTimer;
    Ref<SceneObject> PanelSpinner;
    Ref<TweenPosition> panelRewardItem;  // slides out with what he got
    Ref<Label> labelRewardQuantity;
    Ref<SceneObject> psRewardCollected;

    void OnButtonPressedCollectReward();
    bool IsBusy() const { return _state == State::Busy; }

    void OnEnabled() override;

  private:
    enum class State { Counting, Available, Busy };

    void Enter(State state);
    void StartTimer();
    void Tick();
    Routine<> DoBonusRewardClaim();
    Routine<> DoAdWatchClaim();
    Routine<> PresentCollectedRewardItem(std::shared_ptr<ItemTxResponse::TxOutputDto> output);

    State _state = State::Counting;
};

}  // namespace bingo
