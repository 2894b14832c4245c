#pragma once
#include "server/events/Entry.h"

namespace bingo {

// Who is ahead in a turn, at this moment. Only the players' finished runs are kept. Those of the residents
// follow from them, the turn's id and the clock, so it is all the same whether the server was running.
class Standings {
  public:
    static constexpr std::size_t MostListed = 50;

    static void DefineTables(Database& db);
    static void AddRun(Services& services, const Turn& turn, std::int64_t userId, std::int64_t score);

    Standings(Services& services, const Turn& turn);

    std::optional<std::int32_t> GetRank(std::int64_t userId) const;  // from 0; none without a finished run
    std::shared_ptr<BnEventInstanceDto> GetInstance(const Entry& entry) const;  // with that rank
    BnEventLeaderboardDto GetLeaderboard() const;

    // Where the last to finish leads: how many whole intervals all his leads have lasted.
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
    const Date _until;         // now, or its end
    std::vector<Run> _runs;    // in the order of time
    std::vector<Run> _places;  // the one that counts of each, the best first
};

}  // namespace bingo
