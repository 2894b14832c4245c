#include "store/BingoFlowRedeemToken.h"

#include "app/BingoService.h"
#include "online/records/BnCommon.h"
#include "online/records/ItemTx.h"
#include "player/AwaitedCall.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "social/account/RedeemPopups.h"
#include "ui/FlowTools.h"

namespace bingo {

Routine<> BingoFlowRedeemToken::Do() {
    const std::int64_t tokenCount = BingoService::Inventory->GetQuantity(BnItemDefId::TokenAdWatch);
    if (tokenCount <= 0)
        co_return;

    const AwaitedCall<ItemTxResponse> call;
    BingoService::Online->RunItemTx(BnItemTxId::ConvertWatchAdTokenDiamondsItemTx, int(tokenCount),
                                    call.OnSuccess(), call.OnFailure());
    const std::optional<ItemTxResponse> answer = co_await call.Wait();
    if (answer && GetSuccessfulItemTxOutput(answer->txOutput.get()))
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowRedeemSuccess(answer->txOutput.get()));
}

}  // namespace bingo
