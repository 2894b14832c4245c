#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnSocial.h"

namespace bingo {

// The reward for joining after a friend's invitation, paid once to the new player.
class BnSocialClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    ServiceRequest<BnRewardInviteResponse> RewardInvite();
};

}  // namespace bingo
