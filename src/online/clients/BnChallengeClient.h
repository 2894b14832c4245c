#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnChallenge.h"

namespace bingo {

// The daily challenge. It ends at midnight in the player's time zone, so requests for a challenge include the
// time zone.
class BnChallengeClient : public ItemServiceClient {
  public:
    BnChallengeClient(RequestFactory& factory, ItemTxClient& items, const Clock& clock)
        : ItemServiceClient(factory, items), _clock(clock) {}

    BnChallengeCreateRequest GetCreateRequest() const;
    ServiceRequest<BnChallengeCreateResponse> CreateChallenge();
    ServiceRequest<BnChallengeClaimResponse> BnChallengeClaim(
        const List<BnRequirementStateDto>& challengeProgress);

  private:
    const Clock& _clock;
};

}  // namespace bingo
