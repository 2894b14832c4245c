#pragma once
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// The reward for joining after a friend's invitation, paid once to the new player.
struct BnRewardInviteResponse {
    TEXTS(RequestResult, Success, Failure_Unknown, Failure_NoInvites);
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
};
struct BnRewardInviteRequest {
    using Route = Post<"/bnsocial/rewardinvite", BnRewardInviteResponse>;
};

}  // namespace bingo
