#pragma once
#include "online/records/Match.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Matches as the services offer them to all their games. This game uses BnMatchClient and BnEventClient.
class MatchClient {
  public:
    explicit MatchClient(RequestFactory& factory) : _factory(factory) {}

    ServiceRequest<CreateMatchResponse> CreateMatch(const Text& map, const Text& matchType,
                                                    std::int32_t maxPlayers);
    ServiceRequest<NoResponse> ReportMatchOutcome(const Text& userId, const Text& matchId,
                                                  MatchOutcome outcome,
                                                  const Map<std::string, float>& myStats,
                                                  const Map<std::string, Text>& meta);
    ServiceRequest<MatchReportResponse> GetReport(const Text& reportId);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
