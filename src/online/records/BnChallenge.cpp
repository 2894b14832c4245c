#include "online/records/BnChallenge.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnChallengeCreateResponse, Result, Challenge)
FIELDS(BnChallengeCreateRequest, MinutesOffset, ContentSupportVersion)
FIELDS(BnChallengeClaimResponse, Result, User, TxOutput)
FIELDS(BnChallengeClaimRequest, ChallengeProgress, CreateRequest)

bool IsClaimed(const BnChallengeDto& challenge) {
    return challenge.DateClaimed.has_value();
}

TimeSpan GetTimeRemaining(const BnChallengeDto& challenge, Date now) {
    return challenge.DateStarted + std::chrono::minutes(challenge.MinutesDuration) - now;
}

bool IsExpired(const BnChallengeDto& challenge, Date now) {
    return GetTimeRemaining(challenge, now) <= TimeSpan::zero();
}

}  // namespace bingo
