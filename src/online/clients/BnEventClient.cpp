#include "online/clients/BnEventClient.h"

namespace bingo {

ServiceRequest<BnEventSyncResponse> BnEventClient::SyncEvents() {
    return _factory.Call<BnEventSyncRequest>().WithSuccessHandler(
        std::bind_front(&BnEventClient::HandleEventSyncSuccess, this));
}

void BnEventClient::HandleEventSyncSuccess(const BnEventSyncResponse& response) {
    for (const List<BnEventDto>* const events : {&response.ActiveEvents, &response.ExpiredEvents})
        for (const BnEventDto& event : *events)
            if (const auto& rewards = event.EventRewards)
                Apply({rewards->ProcessedCompleteRewards, rewards->ProcessedRankRewards,
                       rewards->ProcessedBonusRewards});
}

ServiceRequest<BnEventJoinResponse> BnEventClient::JoinEvent(std::int64_t eventId) {
    EventJoinRequest = {.EventId = eventId};
    return CallAndKeep(*EventJoinRequest, EventJoinResponse, &BnEventJoinResponse::TxOutputCost);
}

ServiceRequest<BnEventMatchStartNextResponse> BnEventClient::EventMatchStartNext(
    std::int64_t eventId, std::int32_t cardNumber, const List<std::int64_t>& selectedCharacters) {
    MatchStartRequest = {.EventId = eventId, .CardNumber = cardNumber, .CharacterIds = selectedCharacters};
    return CallAndKeep(*MatchStartRequest, MatchStartResponse, &BnEventMatchStartNextResponse::TxOutputCost);
}

BnEventMatchReportRequest BnEventClient::CreateEventMatchReportRequest(
    std::int64_t eventId, const Text& socialId, std::int64_t score, std::int64_t starStart,
    std::int64_t starEarned, const List<BnReportRequirementDto>& requirements) const {
    const BnMatchReportDto report{MatchOutcome::None, score, starStart, starEarned, requirements};
    return {.EventId = eventId,
            .MatchId = MatchStartResponse && MatchStartResponse->Meta ? MatchStartResponse->Meta->MatchId : 0,
            .SocialId = socialId,
            .Report = std::make_shared<BnMatchReportDto>(report)};
}

ServiceRequest<BnEventMatchReportResponse> BnEventClient::EventMatchReport(
    const BnEventMatchReportRequest& request) {
    MatchReportRequest = request;
    MatchReportResponse.reset();
    return _factory.Call(request).WithSuccessHandler(
        std::bind_front(&BnEventClient::HandleEventMatchReportSuccess, this));
}

void BnEventClient::HandleEventMatchReportSuccess(const BnEventMatchReportResponse& response) {
    MatchReportResponse = response;
    Apply({response.TxOutputStar, response.TxOutputReward, response.TxOutputRescue});
}

}  // namespace bingo
