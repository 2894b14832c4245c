#include "rewards/bank/BankedRewardFlows.h"

#include "app/AppStateController.h"
#include "rewards/bank/PopupBankedReward.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

Routine<> BingoFlowBankedRewardRedeem::Do() {
    if (!BingoService::BankedReward->IsAvailable() || !BingoService::BankedReward->HasToken() ||
        !AppStateController::IsCurrentState(AppStateName::Map))
        co_return;
    co_await BingoFlowTools::WaitForPopup(
        &BingoPopup::Show<PopupBankedReward>(&PopupBankedReward::SetupClaimReward));
}

Routine<> BingoFlowBankedRewardAdd::Do() {
    if (!BingoService::BankedReward->IsAvailable() || !AddResponse ||
        AddResponse->Result != BnBankedRewardResult::SUCCESS)
        co_return;
    BingoService::BankedReward->WasShown = true;
    co_await BingoFlowTools::WaitForPopup(&BingoPopup::Show<PopupBankedReward>(
        [this](PopupBankedReward& popup) { popup.SetupAddReward(*AddResponse); }));
}

Routine<> ShowBankAfterMatch() {
    const ServiceBankedReward& bank = *BingoService::BankedReward;
    const bool isHalfFull = bank.GetLevel(BnItemDefId::SOFT_CURRENCY).Share() >= 0.5F;
    if (isHalfFull && !bank.WasShown)
        co_await BingoFlowBankedRewardAdd{bank.LastAddResponse()}.Do();
}

}  // namespace bingo
