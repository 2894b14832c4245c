#include "store/BingoFlowRedeemToken.h"

#include "app/BingoService.h"
#include "online/records/BnCommon.h"
#include "online/records/ItemTx.h"
#include "player/AwaitedCall.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"

namespace bingo {

Routine<> BingoFlowRedeemToken::Do() {
    const std::int64_t tokenCount = BingoService::Inventory->GetQuantity(BnItemDefId::TokenAdWatch);
    if (tokenCount <= 0)
        co_return;

    const AwaitedCall<ItemTxResponse> call;
    BingoService::Online->RunItemTx(BnItemTxId::ConvertWatchAdTokenDiamondsItemTx, int(tokenCount),
                                    call.OnSuccess(), call.OnFailure());
    co_await call.Wait();
}

}  // namespace bingo
