#include "online/clients/BnChallengeClient.h"

namespace bingo {

BnChallengeCreateRequest BnChallengeClient::GetCreateRequest() const {
    return {.MinutesOffset = _clock.LocalOffsetMinutes(),
            .ContentSupportVersion = BnContentSupportVersion::SocialChallenges};
}

ServiceRequest<BnChallengeCreateResponse> BnChallengeClient::CreateChallenge() {
    return _factory.Call(GetCreateRequest());
}

ServiceRequest<BnChallengeClaimResponse> BnChallengeClient::BnChallengeClaim(
    const List<BnRequirementStateDto>& challengeProgress) {
    return CallAndApply(BnChallengeClaimRequest{challengeProgress}, &BnChallengeClaimResponse::TxOutput);
}

}  // namespace bingo
