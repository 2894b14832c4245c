#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnSocial.h"

namespace bingo {

// The reward for invited friends who joined.
class BnSocialClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    ServiceRequest<BnRewardInviteResponse> RewardInvite();
};

}  // namespace bingo
