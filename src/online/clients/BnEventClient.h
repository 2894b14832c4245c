#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnEvent.h"

namespace bingo {

// Timed events: lists and joins them, and starts and reports their matches.
class BnEventClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    static BnEventSyncRequest CreateEventSyncRequest() { return {}; }
    ServiceRequest<BnEventSyncResponse> SyncEvents();
    void HandleEventSyncSuccess(const BnEventSyncResponse& response);  // also for the sync within a batch

    ServiceRequest<BnEventJoinResponse> JoinEvent(std::int64_t eventId);
    ServiceRequest<BnEventMatchStartNextResponse> EventMatchStartNext(
        std::int64_t eventId, std::int32_t cardNumber, const List<std::int64_t>& selectedCharacters);

    BnEventMatchReportRequest CreateEventMatchReportRequest(  // for the match that was started last
        std::int64_t eventId, const Text& socialId, std::int64_t score, std::int64_t starStart,
        std::int64_t starEarned, const List<BnReportRequirementDto>& requirements) const;
    ServiceRequest<BnEventMatchReportResponse> EventMatchReport(const BnEventMatchReportRequest& request);
    // Also handles the report within a batch.
    void HandleEventMatchReportSuccess(const BnEventMatchReportResponse& response);

    // The last responses, and the last requests that weren't part of a batch. Such a request clears its
    // response until the new one arrives.
    std::optional<BnEventJoinRequest> EventJoinRequest;
    std::optional<BnEventJoinResponse> EventJoinResponse;
    std::optional<BnEventMatchStartNextRequest> MatchStartRequest;
    std::optional<BnEventMatchStartNextResponse> MatchStartResponse;
    std::optional<BnEventMatchReportRequest> MatchReportRequest;
    std::optional<BnEventMatchReportResponse> MatchReportResponse;
};

}  // namespace bingo
