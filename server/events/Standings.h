#pragma once
#include "server/events/Entry.h"

namespace bingo {

// The current ranking in a turn. Only the runs that players have finished are stored. The runs of residents
// are computed from these, the turn's id and the clock, so it doesn't matter whether the server was running.
class Standings {
  public:
    static constexpr std::size_t MaxListed = 50;

    static void DefineTables(Database& db);
    static void AddRun(Services& services, const Turn& turn, std::int64_t userId, std::int64_t score);

    Standings(Services& services, const Turn& turn);

    std::optional<std::int32_t> GetRank(std::int64_t userId) const;  // from 0; absent without a finished run
    std::shared_ptr<BnEventInstanceDto> GetInstance(const Entry& entry) const;  // with the rank
    BnEventLeaderboardDto GetLeaderboard() const;

    // Counts the whole intervals in each lead of the player, for events that the last to finish leads.
    std::int64_t CountIntervalsInLead(std::int64_t userId, TimeSpan interval) const;

  private:
    struct Run {
        std::int64_t UserId = 0;
        std::int64_t Score = 0;
        Date Time;
    };
    std::vector<Run> MakeRivalRuns() const;
    void Race(std::vector<Run> runs);
    void TakeTurnsInLead(const std::vector<Run>& runs);
    double Draw(std::string_view what, std::int64_t number) const;

    Services& _services;
    const Turn _turn;
    const Date _until;         // now, or the end of the turn
    std::vector<Run> _runs;    // by time
    std::vector<Run> _places;  // one per player, the best first
};

}  // namespace bingo
