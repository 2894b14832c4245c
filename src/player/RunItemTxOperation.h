#pragma once
#include "foundation/Routine.h"
#include "online/records/ItemTx.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// Sends local changes, runs a transaction at the services, and waits for the response, which may be a
// refusal.
//
//     RunItemTxOperation like{.ItemTxId = BnItemTxId::RewardLikeFacebook};
//     co_await like.Do();
struct RunItemTxOperation {
    std::int64_t ItemTxId = 0;
    int RunCount = 1;

    Routine<> Do();

    std::optional<ItemTxResponse> Response;  // absent if the request failed
    ApplicationCode Error = ApplicationCode::None;
};

}  // namespace bingo
