#include "online/clients/BnGachaClient.h"

namespace bingo {

ServiceRequest<BnGachaRewardResponse> BnGachaClient::CalculateAndClaimReward(std::int64_t characterId,
                                                                             std::int64_t spinCostTx,
                                                                             std::int32_t wheelLayoutIndex) {
    return CallAndApply(BnGachaRewardRequest{characterId, spinCostTx, wheelLayoutIndex},
                        &BnGachaRewardResponse::TxOutputCost, &BnGachaRewardResponse::TxOutputReward);
}

}  // namespace bingo
