#include "online/clients/BnMatchClient.h"

namespace bingo {

BnMatchStartRequest BnMatchClient::CreateBnMatchStartRequest(std::int64_t roomId, std::int32_t cardNumber,
                                                             const List<std::int64_t>& selectedCharacters,
                                                             const Text& roomSegmentId) {
    return {roomId, roomSegmentId, cardNumber, selectedCharacters};
}

ServiceRequest<BnMatchStartResponse> BnMatchClient::MatchStart(const BnMatchStartRequest& request) {
    return CallAndKeep(request, MatchStartResponse, &BnMatchStartResponse::TxOutputCost);
}

BnMatchPurchaseBonusBingoRequest BnMatchClient::CreateBnMatchPurchaseBonusBingoRequest(
    std::int64_t bonusBingoId) {
    return {bonusBingoId};
}

ServiceRequest<BnMatchPurchaseBonusBingoResponse> BnMatchClient::MatchPurchaseBonusBingo(
    const BnMatchPurchaseBonusBingoRequest& request) {
    return CallAndKeep(request, MatchPurchaseBonusBingoResponse,
                       &BnMatchPurchaseBonusBingoResponse::TxOutput);
}

BnMatchReportRequest BnMatchClient::CreateBnMatchReportRequest(
    std::int64_t matchId, std::int64_t score, std::int64_t starStart, std::int64_t starEarned,
    const List<BnReportRequirementDto>& requirements, const Text& roomSegmentId) {
    const BnMatchReportDto report{MatchOutcome::None, score, starStart, starEarned, requirements};
    return {matchId, std::make_shared<BnMatchReportDto>(report), roomSegmentId};
}

ServiceRequest<BnMatchReportResponse> BnMatchClient::MatchReport(const BnMatchReportRequest& request) {
    MatchReportResponse.reset();
    return _factory.Call(request).WithSuccessHandler(
        std::bind_front(&BnMatchClient::HandleMatchReportSuccess, this));
}

void BnMatchClient::HandleMatchReportSuccess(const BnMatchReportResponse& response) {
    MatchReportResponse = response;
    Apply({response.TxOutputStar, response.TxOutputReward, response.TxOutputRescue});
}

}  // namespace bingo
