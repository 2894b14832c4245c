#include "online/clients/BingoServicesClient.h"

#include "online/clients/BnBankedRewardClient.h"
#include "online/clients/BnBonusRewardClient.h"
#include "online/clients/BnChallengeClient.h"
#include "online/clients/BnNewsfeedClient.h"
#include "online/records/BnStaticData.h"
#include "online/records/HealthCheck.h"

namespace bingo {
namespace {

template <class Record>
std::shared_ptr<Record> Share(Record record) {
    return std::make_shared<Record>(std::move(record));
}

ConfigDto ToConfigDto(const Map<std::string, Text>& config) {
    std::vector<Text> keys, values;
    for (const auto& [key, value] : config) {
        if (key.empty() || value.IsAbsent())
            continue;
        keys.emplace_back(key);
        values.push_back(value);
    }
    return {std::move(keys), std::move(values)};
}

}  // namespace

BnStartRequest BingoServicesClient::CreateBnStartRequest(const Map<std::string, Text>& config,
                                                         const Text& clientType, std::int32_t cacheVersion,
                                                         std::int32_t cacheFormat, const Text& newsfeedLocale,
                                                         const List<Text>& newsfeedSegments,
                                                         const Text& bonusRewardSegmentId,
                                                         const Text& roomSegmentId) const {
    return {
        .clientType = clientType,
        .contentSupportVersion = BnContentSupportVersion::PassivePowerPlays,
        .challengeRefreshRequest = Share(_challenges.GetCreateRequest()),
        .staticDataRequest = Share(BnStaticDataRequest{cacheVersion, cacheFormat, roomSegmentId}),
        .newsfeedSyncRequest = Share(_newsfeed.CreateSyncRequest(newsfeedLocale, newsfeedSegments)),
        .bonusRewardNextScheduledRequest =
            Share(BnBonusRewardClient::CreateGetNextScheduledRequest(bonusRewardSegmentId)),
        .bankedRewardSyncRequest = Share(BnBankedRewardClient::CreateSyncRequest("")),
        .Config = Share(ToConfigDto(config)),
    };
}

ServiceRequest<BnStartResponse> BingoServicesClient::Start(const BnStartRequest& request) {
    return _factory.Call(request);
}

ServiceRequest<BnApplyItemInstanceDeltaResponse> BingoServicesClient::ApplyItemInstanceDelta(
    const BnApplyItemInstanceDeltaRequest& request) {
    return _factory.Call(request);
}

ServiceRequest<BnBatchMatchReportResponse> BingoServicesClient::BatchMatchReport(
    const BnBatchMatchReportRequest& request) {
    return _factory.Call(request);
}

ServiceRequest<BnBatchEventMatchReportResponse> BingoServicesClient::BatchEventMatchReport(
    const BnBatchEventMatchReportRequest& request) {
    return _factory.Call(request);
}

ServiceRequest<BnSyncResponse> BingoServicesClient::SyncUserState() {
    return _factory.Call(BnSyncRequest());
}

ServiceRequest<BnRewardLinkResponse> BingoServicesClient::RewardLink(const Text& provider) {
    return CallAndApply(BnRewardLinkRequest{provider}, &BnRewardLinkResponse::TxOutput);
}

ServiceRequest<BnRewardMigrationResponse> BingoServicesClient::RewardMigration(
    const BnRewardMigrationRequest& request) {
    return CallAndApply(request, &BnRewardMigrationResponse::TxOutput);
}

}  // namespace bingo
