#include "rewards/bonus/BonusRewardsButton.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"
#include "rewards/RewardCalls.h"
#include "rewards/bonus/BonusRewardsController.h"
#include "ui/EverySecond.h"
#include "ui/Navigation.h"
#include "ui/PopupSystem.h"
#include "ui/TimeLeft.h"

namespace bingo {

FIELDS(BonusRewardsButton, labelButtonCollect, panelRewardItemVfx, labelButtonTimer, PanelSpinner,
       panelRewardItem, labelRewardQuantity, psRewardCollected, CALL(OnButtonPressedCollectReward))

namespace {

// Returns whether the reward was granted. If not, shows a message, except for an unknown result.
template <class Response>
Routine<bool> CheckGranted(std::optional<Response> response) {
    if (response && response->Result == BnBonusRewardClaimResult::REWARD_CLAIM_SUCCESS)
        co_return true;
    if (!response)
        BingoPopup::ShowError("Warning_Unknown");
    else if (response->Result.starts_with("REWARD_CLAIM_"))
        BingoPopup::ShowMessage("Warning_Unknown");
    co_await BingoService::Online->SyncUserState();
    co_return false;
}

}  // namespace

void BonusRewardsButton::OnEnabled() {
    if (!IsBusy())  // a claim may outlast a match
        StartTimer();
}

void BonusRewardsButton::Enter(State state) {
    _state = state;
    labelButtonTimer->Object().SetActive(state == State::Counting);
    labelButtonCollect->SetActive(state == State::Available);
    panelRewardItemVfx->SetActive(state == State::Available);
    PanelSpinner->SetActive(state == State::Busy);
}

void BonusRewardsButton::StartTimer() {
    Enter(State::Counting);
    panelRewardItem->Object().SetActive(false);
    psRewardCollected->SetActive(false);
    if (IsRunning())
        EverySecond::Call(Object(), [this] { Tick(); });
}

void BonusRewardsButton::Tick() {
    if (_state != State::Counting)
        return;
    const TimeSpan left = BingoService::BonusRewards->NextClaimDateUtc() - Object().Owner().Time.ServerNow();
    labelButtonTimer->Caption = FormatCountdown(left);
    if (left <= TimeSpan::zero())
        Enter(State::Available);
}

void BonusRewardsButton::OnButtonPressedCollectReward() {
    BingoService::Audio->PlaySfx(IsBusy() ? AudioDefs::BUTTON_TAP_INVALID : AudioDefs::BUTTON_PLAY_TAP);
    if (_state == State::Counting)
        BingoService::Navigation->OpenStore(StoreGroup::Diamonds, false);
    if (_state != State::Available)
        return;

    // Frees the button when the flow ends, throws or is stopped.
    Enter(State::Busy);
    const std::shared_ptr<void> release(nullptr, [button = Ref(this)](void*) {
        if (button)
            button->StartTimer();
    });
    BingoFlowTools::StartRoutine([this, release] { return DoBonusRewardClaim(); });
}

Routine<> BonusRewardsButton::DoBonusRewardClaim() {
    const auto response = co_await BingoService::BonusRewards->ClaimScheduledReward();
    const bool offersAdvert = response && response->AdWatchAvailable && BingoService::Fyber->IsAvailable();
    if (response && response->Result == BnBonusRewardClaimResult::REWARD_CLAIM_FAILURE_NOT_AVAILABLE)
        co_await BingoService::Online->SyncUserState();  // claimed elsewhere, or the response was lost
    else if (!co_await CheckGranted(response))
        co_return;
    if (response->TxOutput)
        co_await PresentCollectedRewardItem(response->TxOutput);
    if (!offersAdvert)
        co_return;

    BingoService::Fyber->Mediate();
    co_await BingoFlowTools::WaitBySetting("Timing_BonusRewardAdClaim", 0.5);
    const bool isLeaving = BingoService::Popup->InteractionBlocker->IsBlocking();  // such as for a match
    if (IsRunning() && !isLeaving && BingoService::Screen->ScreenCount() == 0)
        co_await DoAdWatchClaim();
}

Routine<> BonusRewardsButton::DoAdWatchClaim() {
    if (!co_await OfferAdvert<PopupPromptAdWatch>("PopupPromptAdWatch_BonusReward_Title",
                                                  "PopupPromptAdWatch_BonusReward_Subtitle",
                                                  "PopupPromptAdWatch_BonusReward_Footer"))
        co_return;
    using Result = BnBonusRewardClaimResult;
    auto response = co_await BingoService::BonusRewards->ClaimAdWatchReward("");
    if (response && response->Result == Result::REWARD_CLAIM_FAILURE_INVALID_AD_WATCH) {
        co_await WaitForReport();
        response = co_await BingoService::BonusRewards->ClaimAdWatchReward("");
    }
    if (response && (response->Result == Result::REWARD_CLAIM_FAILURE_INVALID_LAST_CLAIM ||
                     response->Result == Result::REWARD_CLAIM_FAILURE_INVALID_AD_WATCH)) {
        if (!co_await RedeemUnusedAdvert())
            BingoPopup::ShowMessage("Warning_Ad_Unclaimed");
        co_return;
    }
    if (!co_await CheckGranted(response) || !response->TxOutput)
        co_return;
    BingoService::Analytics->OnCurrencyChanged(CurrencyChange::AD_WATCH);
    BingoService::Analytics->AdWatched("Collect Bonus");
    co_await PresentCollectedRewardItem(response->TxOutput);
}

Routine<> BonusRewardsButton::PresentCollectedRewardItem(
    std::shared_ptr<ItemTxResponse::TxOutputDto> output) {
    const std::int64_t diamonds =
        InventoryTools::GetItemMapFromDeltas(output.get())[BnItemDefId::SOFT_CURRENCY];
    SceneObject& panel = panelRewardItem->Object();
    BingoService::Audio->PlaySfx(AudioDefs::REWARD_SUCCESS);
    psRewardCollected->SetActive(true);
    panel.SetActive(true);
    panel.Alpha = 0;
    StartTween<TweenAlpha>(panel, 0.1f, 1);
    panelRewardItem->Reset();
    panelRewardItem->PlayForward();
    UITweenLabelValue::Begin(*labelRewardQuantity, double(diamonds), 0).Method = Easing::EaseInOut;
    co_await BingoFlowTools::Wait(panelRewardItem->Duration + 1);

    StartTween<TweenAlpha>(panel, 0.2f, 0);
    panelRewardItem->PlayReverse();
    co_await BingoFlowTools::Wait(panelRewardItem->Duration);
    psRewardCollected->SetActive(false);
}

}  // namespace bingo
