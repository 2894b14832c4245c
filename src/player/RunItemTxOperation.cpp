#include "player/RunItemTxOperation.h"

#include "app/BingoService.h"
#include "player/AwaitedCall.h"
#include "player/BingoFlowRunItemTx.h"
#include "player/BingoOnlineManager.h"

namespace bingo {

Routine<> RunItemTxOperation::Do() {
    co_await SendLocalChanges();  // otherwise the response would hide what was found in the current match
    const AwaitedCall<ItemTxResponse> call;
    BingoService::Online->RunItemTx(ItemTxId, RunCount, call.OnSuccess(), call.OnFailure());
    Response = co_await call.Wait();
    Error = call.Error();
}

}  // namespace bingo
