#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnGacha.h"

namespace bingo {

// Spins of the wheel. The services decide where it stops.
class BnGachaClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    ServiceRequest<BnGachaRewardResponse> CalculateAndClaimReward(std::int64_t characterId,
                                                                  std::int64_t spinCostTx,
                                                                  std::int32_t wheelLayoutIndex);
};

}  // namespace bingo
