#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnMatch.h"

namespace bingo {

// The matches of the story: their costs and rewards, and bingos bought during any match.
class BnMatchClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    static BnMatchStartRequest CreateBnMatchStartRequest(std::int64_t roomId, std::int32_t cardNumber,
                                                         const List<std::int64_t>& selectedCharacters,
                                                         const Text& roomSegmentId);
    ServiceRequest<BnMatchStartResponse> MatchStart(const BnMatchStartRequest& request);

    static BnMatchPurchaseBonusBingoRequest CreateBnMatchPurchaseBonusBingoRequest(std::int64_t bonusBingoId);
    ServiceRequest<BnMatchPurchaseBonusBingoResponse> MatchPurchaseBonusBingo(
        const BnMatchPurchaseBonusBingoRequest& request);

    static BnMatchReportRequest CreateBnMatchReportRequest(std::int64_t matchId, std::int64_t score,
                                                           std::int64_t starStart, std::int64_t starEarned,
                                                           const List<BnReportRequirementDto>& requirements,
                                                           const Text& roomSegmentId);
    ServiceRequest<BnMatchReportResponse> MatchReport(const BnMatchReportRequest& request);
    void HandleMatchReportSuccess(const BnMatchReportResponse& response);  // also for reports in batches

    // The last responses. A new request clears its response until the new one arrives.
    std::optional<BnMatchStartResponse> MatchStartResponse;
    std::optional<BnMatchPurchaseBonusBingoResponse> MatchPurchaseBonusBingoResponse;
    std::optional<BnMatchReportResponse> MatchReportResponse;
};

}  // namespace bingo
