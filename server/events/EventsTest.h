#pragma once
#include "online/records/BnBatch.h"
#include "server/AllServices.h"
#include "server/events/EventContent.h"

namespace bingo {

// A player of timed events, simulated by requests.
struct EventPlayer {
    Services& Server;
    Caller User;

    BnEventSyncResponse Sync() const { return Server.Ask(BnEventSyncRequest(), User); }
    BnEventDto Current() const { return Sync().ActiveEvents.at(0); }
    BnEventJoinResponse Join(std::int64_t eventId) const {
        return Server.Ask(BnEventJoinRequest{eventId}, User);
    }
    BnEventMatchStartNextResponse Start(std::int64_t eventId, List<std::int64_t> team = {},
                                        int cards = 2) const {
        return Server.Ask(BnEventMatchStartNextRequest{eventId, 0, cards, team}, User);
    }
    // Reports a match; 0 stars are a defeat.
    BnBatchEventMatchReportResponse Report(const BnEventMatchStartNextResponse& match, int stars) const {
        const BnRequirementDto& asked = match.Tuning->Requirements[0];
        const BnMatchReportDto report{.Score = stars > 0 ? match.Tuning->StarThresholds[stars - 1] : 10,
                                      .Requirements = {{asked.Type, asked.Quantity, true}}};
        return Server.Ask(
            BnBatchEventMatchReportRequest{
                .EventMatchReportRequest = std::make_shared<BnEventMatchReportRequest>(
                    BnEventMatchReportRequest{.EventId = match.EventId,
                                              .MatchId = match.Meta->MatchId,
                                              .SocialId = "somebody else",
                                              .Report = std::make_shared<BnMatchReportDto>(report)}),
                .EventSyncRequest = std::make_shared<BnEventSyncRequest>()},
            User);
    }

    // Joins the current event and wins all but roomsLeft rooms. Returns the last sync.
    BnEventSyncResponse Run(int stars, int roomsLeft = 0) const {
        const BnEventDto event = Current();
        Join(event.EventId);
        BnEventSyncResponse sync;
        const List<BnEventRoomDto>& rooms = event.EventProperties->RoomsInfo;
        for (const BnEventRoomDto& room : std::span(rooms).first(rooms.size() - roomsLeft)) {
            const auto team = room.TeamSetup ? room.TeamSetup->RequiredCharacterIds : List<std::int64_t>();
            sync = *Report(Start(event.EventId, team), stars).EventSyncResponse;
        }
        return sync;
    }
};

}  // namespace bingo
