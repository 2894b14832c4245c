#include "online/clients/BnSocialClient.h"

namespace bingo {

ServiceRequest<BnRewardInviteResponse> BnSocialClient::RewardInvite() {
    return CallAndApply(BnRewardInviteRequest{}, &BnRewardInviteResponse::TxOutput);
}

}  // namespace bingo
