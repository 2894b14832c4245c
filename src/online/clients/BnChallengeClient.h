#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnChallenge.h"

namespace bingo {

// The daily challenge. It ends at the player's own midnight, so the services are told his time zone.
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
