#include "online/clients/MatchClient.h"

#include "online/request/RequestFactory.h"

namespace bingo {

ServiceRequest<CreateMatchResponse> MatchClient::CreateMatch(const Text& map, const Text& matchType,
                                                             std::int32_t maxPlayers) {
    return _factory.Call(CreateMatchRequest{map, matchType, maxPlayers});
}

ServiceRequest<NoResponse> MatchClient::ReportMatchOutcome(const Text& userId, const Text& matchId,
                                                           MatchOutcome outcome,
                                                           const Map<std::string, float>& myStats,
                                                           const Map<std::string, Text>& meta) {
    const SubmitMatchReportRequest::PlayerStat mine{outcome, userId, Stat::FromDictionary(myStats)};
    return _factory.Call(SubmitMatchReportRequest{.playerStats = {mine}, .meta = meta})
        .WithUriToken("{matchId}", matchId);  // in the path only, not in the body
}

ServiceRequest<MatchReportResponse> MatchClient::GetReport(const Text& reportId) {
    return _factory.Call(GetMatchReportRequest{reportId});
}

}  // namespace bingo
