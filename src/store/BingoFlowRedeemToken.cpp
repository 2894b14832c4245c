#include "store/BingoFlowRedeemToken.h"

#include "app/BingoService.h"
#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/RunItemTxOperation.h"
#include "social/account/RedeemPopups.h"
#include "ui/FlowTools.h"
#include "ui/PopupBlocker.h"

namespace bingo {

// Tries again after a long pause, since touches are blocked until the services respond or time out.
static Routine<> RetryLater() {
    co_await BingoFlowTools::Wait(5 * 60);
    while (!co_await BingoFlowTools::WaitForBareMap())
        co_await NextStep();
    co_await BingoFlowRedeemToken().Do();
}

Routine<bool> BingoFlowRedeemToken::Do() {
    const std::int64_t tokenCount = BingoService::Inventory->GetQuantity(BnItemDefId::TokenAdWatch);
    if (tokenCount <= 0)
        co_return false;

    RunItemTxOperation redeem{BnItemTxId::ConvertWatchAdTokenDiamondsItemTx, int(tokenCount)};
    {
        const InteractionBlock block;  // otherwise the popup could open over a match
        co_await redeem.Do();
    }
    if (!redeem.Response || !GetSuccessfulItemTxOutput(redeem.Response->txOutput.get())) {
        BingoFlowTools::StartRoutine(RetryLater, BingoFlowTools::AfterError::Stay);
        co_return false;
    }
    co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowRedeemSuccess(redeem.Response->txOutput.get()));
    co_return true;
}

}  // namespace bingo
