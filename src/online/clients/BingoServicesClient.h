#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnBatch.h"
#include "online/records/BnStart.h"

namespace bingo {

class BnChallengeClient;
class BnNewsfeedClient;

// Requests to several services at once, such as the start, and a few without a client of their own.
// RewardLink and RewardMigration apply the outputs of their responses; callers must handle all other
// responses.
class BingoServicesClient : public ItemServiceClient {
  public:
    BingoServicesClient(RequestFactory& factory, ItemTxClient& items, const BnChallengeClient& challenges,
                        const BnNewsfeedClient& newsfeed)
        : ItemServiceClient(factory, items), _challenges(challenges), _newsfeed(newsfeed) {}

    BnStartRequest CreateBnStartRequest(const Map<std::string, Text>& config, const Text& clientType,
                                        std::int32_t cacheVersion, std::int32_t cacheFormat,
                                        const Text& newsfeedLocale, const List<Text>& newsfeedSegments,
                                        const Text& bonusRewardSegmentId, const Text& roomSegmentId) const;
    ServiceRequest<BnStartResponse> Start(const BnStartRequest& request);

    // Takes any map from item definition ids to changes of their quantity.
    static BnApplyItemInstanceDeltaRequest CreateBnApplyItemInstanceDeltaRequest(const auto& deltaMap) {
        std::vector<BnItemInstanceDeltaDto> deltas;
        for (const auto& [itemDefId, quantity] : deltaMap)
            if (quantity != 0)
                deltas.push_back({itemDefId, quantity});
        return {std::move(deltas)};
    }
    ServiceRequest<BnApplyItemInstanceDeltaResponse> ApplyItemInstanceDelta(
        const BnApplyItemInstanceDeltaRequest& request);

    ServiceRequest<BnBatchMatchReportResponse> BatchMatchReport(const BnBatchMatchReportRequest& request);
    ServiceRequest<BnBatchEventMatchReportResponse> BatchEventMatchReport(
        const BnBatchEventMatchReportRequest& request);
    ServiceRequest<BnSyncResponse> SyncUserState();

    ServiceRequest<BnRewardLinkResponse> RewardLink(const Text& provider);
    static BnRewardMigrationRequest CreateBnRewardMigrationRequest() { return {}; }
    ServiceRequest<BnRewardMigrationResponse> RewardMigration(const BnRewardMigrationRequest& request);

  private:
    const BnChallengeClient& _challenges;
    const BnNewsfeedClient& _newsfeed;
};

}  // namespace bingo
