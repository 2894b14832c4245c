#pragma once
#include "online/records/ItemTx.h"
#include "platform/scene/Tweens.h"

namespace bingo {

// The map's timed bonus. Counts down until it can be collected, and afterwards offers a second one for an
// advert. During the countdown, a tap opens the store.
class BonusRewardsButton : public Component {
  public:
    Ref<SceneObject> labelButtonCollect, panelRewardItemVfx;  // shown while the bonus is ready
    Ref<Label> labelButtonTimer;
    Ref<SceneObject> PanelSpinner;
    Ref<TweenPosition> panelRewardItem;  // slides out with the reward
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
