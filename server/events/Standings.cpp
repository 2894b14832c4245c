#include "server/events/Standings.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "foundation/saving/Hash.h"
#include "online/records/ExternalIdentity.h"
#include "server/social/Friends.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

TimeSpan ShareOf(TimeSpan span, double share) {
    return std::chrono::floor<std::chrono::seconds>(span * share);
}

}  // namespace

void Standings::DefineTables(Database& db) {
    db.DefineTables("eventRuns",
                    {"CREATE TABLE eventRuns (event INTEGER, user INTEGER, score INTEGER, time INTEGER)",
                     "CREATE INDEX eventRunsInOrder ON eventRuns (event, time)"});
}

// A run that is finished after the turn counts as finished at its end: the last match was started in time.
void Standings::AddRun(Services& services, const Turn& turn, std::int64_t userId, std::int64_t score) {
    services.Db.Run("INSERT INTO eventRuns VALUES (?, ?, ?, ?)", turn.EventId, userId, score,
                    std::min(services.Time.UtcNow(), turn.End));
}

Standings::Standings(Services& services, const Turn& turn)
    : _services(services), _turn(turn), _until(std::min(services.Time.UtcNow(), turn.End)) {
    std::vector<Run> runs;
    for (const auto& [userId, score, time] : services.Db.All<std::int64_t, std::int64_t, Date>(
             "SELECT user, score, time FROM eventRuns WHERE event = ? ORDER BY time, rowid", turn.EventId))
        runs.push_back({userId, score, std::min(time, _until)});  // the clock may have been set back

    SettleResidents(services);
    if (turn.Event.IsTopDog())
        TakeTurnsInLead(runs);
    else
        Race(std::move(runs));

    std::set<std::int64_t> placed;
    std::erase_if(_places, [&](const Run& run) { return !placed.insert(run.UserId).second; });
}

// Returns a random number from 0 to below 1, fixed for these arguments.
double Standings::Draw(std::string_view what, std::int64_t number) const {
    constexpr std::uint64_t Steps = 1'000'000;
    return double(XxHashEx::Hash(fmt::format("{} {} {}", _turn.EventId, what, number)) % Steps) / Steps;
}

// Returns a run for each resident, a little better or worse than usual, and without a time yet.
std::vector<Standings::Run> Standings::MakeRivalRuns() const {
    constexpr double Form = 0.15;
    std::vector<Run> runs;
    for (const ServerNeighbour& person : _services.Content->Tables.Neighbours) {
        if (person.Role != NeighbourRole::Resident)
            continue;
        Run run{_services.Identities.FindUser(ExternalIdentityProvider::Facebook, person.Id).value()};
        for (const ServerRoom& room : _turn.Event.Rooms) {
            const double stars = person.Stars * (1 + Form * (2 * Draw(person.Id, room.Id) - 1));
            run.Score += GetResidentScore(room, std::max(stars, 1.0));
        }
        runs.push_back(run);
    }
    return runs;
}

// Ranks by score. The first resident is there from the start, the others finish before half-time.
void Standings::Race(std::vector<Run> runs) {
    std::vector<Run> rivals = MakeRivalRuns();
    const TimeSpan half = _turn.Event.Schedule ? (_turn.End - _turn.Start) / 2 : TimeSpan();
    for (std::int64_t i = 0; i < std::ssize(rivals); ++i) {
        const double share = i > 0 ? (double(i) + Draw("time", i)) / double(rivals.size()) : 0;
        rivals[i].Time = _turn.Start + ShareOf(half, share);
    }
    std::erase_if(rivals, [this](const Run& run) { return run.Time > _until; });

    std::ranges::merge(rivals, runs, std::back_inserter(_runs), {}, &Run::Time, &Run::Time);
    _places = _runs;
    std::ranges::stable_sort(_places, std::greater(), &Run::Score);
}

// Ranks by time. A resident leads from the start, and another one finishes whenever nobody has for a while.
void Standings::TakeTurnsInLead(const std::vector<Run>& runs) {
    const std::vector<Run> rivals = MakeRivalRuns();
    const auto getNextTime = [this] {
        if (_runs.empty())
            return _turn.Start;
        const std::chrono::minutes least(_turn.Event.RivalMinutes.Least), most(_turn.Event.RivalMinutes.Most);
        return _runs.back().Time + least + ShareOf(most - least, Draw("time", std::ssize(_runs)));
    };
    const auto addRivalsUntil = [&](Date end) {
        while (!rivals.empty() && getNextTime() <= end) {
            auto index = std::size_t(Draw("rival", std::ssize(_runs)) * double(rivals.size()));
            if (!_runs.empty() && _runs.back().UserId == rivals[index].UserId)
                index = (index + 1) % rivals.size();
            _runs.push_back({rivals[index].UserId, rivals[index].Score, getNextTime()});
        }
    };
    for (const Run& run : runs) {
        addRivalsUntil(run.Time);
        _runs.push_back(run);
    }
    addRivalsUntil(_until);
    _places.assign(_runs.rbegin(), _runs.rend());
}

std::optional<std::int32_t> Standings::GetRank(std::int64_t userId) const {
    const auto place = std::ranges::find(_places, userId, &Run::UserId);
    return place != _places.end() ? std::optional(std::int32_t(place - _places.begin())) : std::nullopt;
}

std::shared_ptr<BnEventInstanceDto> Standings::GetInstance(const Entry& entry) const {
    auto instance = std::make_shared<BnEventInstanceDto>(entry.Instance);
    instance->CurrentRank = GetRank(entry.UserId);
    return instance;
}

BnEventLeaderboardDto Standings::GetLeaderboard() const {
    std::vector<BnEventLeaderboardEntryDto> entries;
    for (const Run& run : std::span(_places).first(std::min(_places.size(), MaxListed)))
        entries.push_back(
            {std::to_string(run.UserId), std::to_string(run.Score), GetSocialId(_services, run.UserId)});
    return {std::to_string(_turn.EventId), entries};
}

// A lead continues if the player finishes again.
std::int64_t Standings::CountIntervalsInLead(std::int64_t userId, TimeSpan interval) const {
    const auto isOwn = [userId](const Run& run) { return run.UserId == userId; };
    std::int64_t count = 0;
    for (auto taken = std::ranges::find_if(_runs, isOwn); taken != _runs.end();) {
        const auto lost = std::find_if_not(taken, _runs.end(), isOwn);
        count += ((lost != _runs.end() ? lost->Time : _until) - taken->Time) / interval;
        taken = std::find_if(lost, _runs.end(), isOwn);
    }
    return count;
}

}  // namespace bingo
