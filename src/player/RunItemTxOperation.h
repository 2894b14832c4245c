#pragma once
#include "foundation/Routine.h"
#include "online/records/ItemTx.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// One transaction at the services, awaited. The response tells whether they ran it or refused it.
//
//     RunItemTxOperation like{.ItemTxId = BnItemTxId::RewardLikeFacebook};
//     co_await like.Do();
struct RunItemTxOperation {
    std::int64_t ItemTxId = 0;
    int RunCount = 1;

    Routine<> Do();

    std::optional<ItemTxResponse> Response;  // none when the call has failed
    ApplicationCode Error = ApplicationCode::None;
};

}  // namespace bingo
