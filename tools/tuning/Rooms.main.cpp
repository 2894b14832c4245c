// bingo-rooms CONTENT [ROOM-OR-EVENT…]: tunes the matches of content/tuning and content/events, and shows how
// they play. See content/tuning/README.md.
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <iostream>
#include <set>
#include <thread>

#include "foundation/saving/Files.h"
#include "server/events/EventContent.h"
#include "tools/tuning/BingoFlowGameplayTuning.h"
#include "tools/tuning/BingoTuningStatistics.h"
#include "tools/tuning/SimulatedPlayer.h"
#include "tools/tuning/TuningServices.h"

namespace bingo {
namespace {

constexpr int PopulationCount = 5000;  // matches that decide when opponents call bingo
constexpr int MatchCount = 1000;       // matches of each kind of player
constexpr double MatchSeconds = 150;   // half of the matches end by then, unless balls would be too fast
constexpr int MinPercentWon = 50;      // by newcomers

// Returns the pass rate. Rooms of the story state it for two cards. One card is cheaper and lowers it, more
// cards raise it, unless everyone is to win.
int GetPassRate(int ofTwoCards, int cardNumber) {
    constexpr int Step = 12, Least = 60, Most = 95;
    if (cardNumber == 2 || ofTwoCards == 100)
        return ofTwoCards;
    return cardNumber < 2 ? std::min(ofTwoCards, std::max(ofTwoCards - Step, Least))
                          : std::max(ofTwoCards, std::min(ofTwoCards + Step, Most));
}

// Returns the value that a share of the values doesn't exceed.
template <class T>
T Quantile(std::vector<T> values, double share) {
    if (values.empty())
        return {};
    const auto nth = values.begin() + std::lround(share * static_cast<double>(values.size() - 1));
    std::ranges::nth_element(values, nth);
    return *nth;
}

struct PlayedMatches : std::vector<PlayedMatch> {
    int Percent(const std::function<bool(const PlayedMatch&)>& isCounted) const {
        return static_cast<int>(std::lround(100.0 * std::ranges::count_if(*this, isCounted) / size()));
    }
    int PercentWon() const { return Percent(&PlayedMatch::IsWon); }
    int PercentWithStars(int stars) const {
        return Percent([stars](const PlayedMatch& match) { return match.IsWon && match.Stars == stars; });
    }

    template <class T>
    T QuantileOfWon(T PlayedMatch::* member, double share) const {
        std::vector<T> values;
        for (const PlayedMatch& match : *this)
            if (match.IsWon)
                values.push_back(match.*member);
        return Quantile(std::move(values), share);
    }
};

// The matches of a room on a given number of cards.
class RoomTuner {
  public:
    RoomTuner(TuningServices& services, const BnMatchTuningDto& tuning, std::int64_t roomId, int cardNumber)
        : _services(services), _tuning(tuning) {
        _meta->RoomId = roomId;
        _meta->CardNumber = cardNumber;
    }

    // The score for the first star is shown before the player chooses the number of cards. So the first
    // number to be tuned sets it for all.
    void Tune(std::optional<int>& scoreOfFirstStar) {
        const List<std::int32_t> stated = std::exchange(_tuning.StarThresholds, {0, 0, 0});
        TuneOpponents();
        TuneSpeed();
        TuneStars();
        scoreOfFirstStar = _tuning.StarThresholds[0] = scoreOfFirstStar.value_or(_tuning.StarThresholds[0]);
        if (!stated.empty())
            _tuning.StarThresholds = stated;
    }
    void Save(const std::filesystem::path& folder) const {
        WriteFile(folder / fmt::format("room-{}-cards-{}.json", _meta->RoomId, _meta->CardNumber),
                  fmt::format("{{\n"
                              "  \"PassRate\": {},\n"
                              "  \"HopperSpeed\": {:.1f},\n"
                              "  \"StarThresholds\": {},\n"
                              "  \"DistributionBingo\": {},\n"
                              "  \"DistributionObjective\": {}\n"
                              "}}\n",
                              _tuning.PassRate, _tuning.HopperSpeed, ToJson(_tuning.StarThresholds),
                              ToJson(_tuning.DistributionBingo), ToJson(_tuning.DistributionObjective)));
    }
    // Tries the tuned match, and returns its row of the printed table. Throws if too few newcomers win.
    std::string Try() {
        const int newcomerWins = Play(PlayerSkill::Newcomer).PercentWon();
        if (newcomerWins < MinPercentWon)
            Refuse(fmt::format("only {} % of newcomers win", newcomerWins));
        const PlayedMatches attentive = Play(PlayerSkill::Attentive);
        return fmt::format("{:4} {:6} {:11} % {:13} % {:6} {:3} {:3} % {:6.0f} to {:3.0f} {:10.1f}\n",
                           _meta->RoomId, _meta->CardNumber, newcomerWins, attentive.PercentWon(),
                           attentive.PercentWithStars(1), attentive.PercentWithStars(2),
                           attentive.PercentWithStars(3), attentive.QuantileOfWon(&PlayedMatch::Seconds, 0.1),
                           attentive.QuantileOfWon(&PlayedMatch::Seconds, 0.9), _tuning.HopperSpeed);
    }

  private:
    [[noreturn]] void Refuse(std::string_view reason) const {
        throw std::runtime_error(fmt::format("Room {} is hopeless on {} card{}: {}", _meta->RoomId,
                                             _meta->CardNumber, _meta->CardNumber > 1 ? "s" : "", reason));
    }

    // Makes opponents call bingo as early as players would who are alone and miss nothing.
    void TuneOpponents() {
        auto alone = std::make_shared<BnMatchTuningDto>(_tuning);
        alone->PlayerNumber = 0;
        alone->BonusBall.clear();
        alone->DistributionBingo = alone->DistributionObjective =
            std::vector<std::int32_t>(_tuning.BallNumber);
        BingoTuningStatistics statistics(*_services.Game);
        for (int i = 0, failures = 0; i < PopulationCount; ++i) {
            DrawSeeds();
            BingoFlowGameplayTuning::PlayMatch(*_services.Game, _meta, alone);
            statistics.HandleGameEnd();
            if (!_services.Game->ObjectivesManager.IsCompletedBingo() && ++failures > PopulationCount / 10)
                Refuse("all the balls are not enough for its objective");
        }
        const auto getCounter = [&](const char* key) {
            const std::vector<std::int64_t> counter = statistics.Room.GetDistribution(key).Counter;
            return std::vector<std::int32_t>(counter.begin(), counter.end());
        };
        _tuning.DistributionBingo = getCounter("bingo-any");
        _tuning.DistributionObjective = getCounter("objective-success");
    }

    void TuneSpeed() {
        _tuning.HopperSpeed = 4;
        const int balls =
            Play(PlayerSkill::Attentive, MatchCount / 4).QuantileOfWon(&PlayedMatch::Balls, 0.5);
        // Seconds between two balls: newcomers can keep up with the least, and don't get bored with the most.
        const auto [least, most] = _meta->CardNumber > 2 ? std::pair(3.0, 3.5) : std::pair(2.0, 3.0);
        const double seconds = std::clamp(MatchSeconds / std::max(balls, 1), least, most);
        _tuning.HopperSpeed = std::round(seconds * 10) / 10;
    }

    // The room's objective earns the first star. Two of three winners get a second star, and one in ten a
    // third.
    void TuneStars() {
        const PlayedMatches matches = Play(PlayerSkill::Attentive);
        const auto getScore = [&](int PlayedMatch::* score, double share) {
            return matches.QuantileOfWon(score, share) / 100 * 100;
        };
        _tuning.StarThresholds = {getScore(&PlayedMatch::ScoreInPlay, 0.01),
                                  getScore(&PlayedMatch::Score, 0.33), getScore(&PlayedMatch::Score, 0.9)};
    }

    PlayedMatches Play(const PlayerSkill& skill, int count = MatchCount) {
        SimulatedPlayer player(_services.Time, *_services.Game, skill, _random);
        const auto tuning = std::make_shared<BnMatchTuningDto>(_tuning);
        PlayedMatches matches;
        for (int i = 0; i < count; ++i) {
            DrawSeeds();
            matches.push_back(player.Play(_meta, tuning));
        }
        return matches;
    }

    void DrawSeeds() {
        for (std::int32_t* const seed :
             {&_meta->CardSeed1, &_meta->CardSeed2, &_meta->GameSeed1, &_meta->GameSeed2})
            *seed = _random.Range(1, INT32_MAX);
    }

    TuningServices& _services;
    BnMatchTuningDto _tuning;
    std::shared_ptr<BnMatchMetaDto> _meta = std::make_shared<BnMatchMetaDto>();
    SystemRandom _random{1};  // a room gets the same numbers in each run
};

// Writes the rooms' objectives for bingo-tuning.
void SaveHarnessTables(const ServerContent& content, const std::filesystem::path& folder) {
    std::string rooms = "written by bingo-rooms,,\n,id,bnChapter_id\n";
    std::string requirements = "written by bingo-rooms,,,,,,\n,id,bnRoom_id,ab,requirement,quantity,type\n";
    for (const ServerRoom& room : content.Rooms) {
        const auto& [type, condition, quantity] = room.Untuned.Requirements[0];
        rooms += fmt::format(",{},{}\n", room.Id, room.ChapterId);
        requirements +=
            fmt::format(",{0},{0},,{1},{2},{3}\n", room.Id, type.c_str(), quantity, condition.c_str());
    }
    WriteFile(folder / "bnRoom.csv", rooms);
    WriteFile(folder / "bnRoomRequirement.csv", requirements);
}

// Tunes a room for each number of cards, and returns the rows for the printed table. Saves nothing if any
// number of cards is hopeless.
std::string TuneRoom(const ServerContent& content, const ServerRoom& room,
                     const std::filesystem::path& folder) {
    TuningServices services;
    services.UseStaticData(content.StaticData);
    std::vector<RoomTuner> tuners;
    std::optional<int> scoreOfFirstStar;
    std::string rows;
    for (const int cardNumber : ServerRoom::CardNumbers) {
        BnMatchTuningDto untuned = room.Untuned;
        if (!room.Costs.empty())  // events charge no more for more cards
            untuned.PassRate = GetPassRate(untuned.PassRate, cardNumber);
        RoomTuner& tuner = tuners.emplace_back(services, untuned, room.Id, cardNumber);
        tuner.Tune(scoreOfFirstStar);
        rows += tuner.Try();
    }
    for (const RoomTuner& tuner : tuners)
        tuner.Save(folder);
    return rows;
}

// Runs jobs on all cores, and prints their results in the order of their start. Each job is a process, since
// the services of a match exist only once per process.
class Workers {
  public:
    void Start(const std::function<std::string()>& job) {
        if (_running >= std::max(std::thread::hardware_concurrency(), 1u))
            WaitForOne();
        int ends[2];
        const pid_t process = pipe(ends) == 0 ? fork() : -1;
        if (process < 0)
            throw std::system_error(errno, std::generic_category(), "No worker starts");
        if (process == 0)
            Work(job, ends[1]);
        close(ends[1]);
        _jobs.push_back({process, ends[0]});
        ++_running;
    }
    bool Finish() {  // returns false if a job has failed
        while (_running > 0)
            WaitForOne();
        return !_hasFailed;
    }

  private:
    struct Job {
        pid_t Process;
        int Output;  // a pipe, which can hold all lines of a job
        bool IsDone = false;
    };

    [[noreturn]] static void Work(const std::function<std::string()>& job, int output) {
        try {
            const std::string text = job();
            _exit(write(output, text.data(), text.size()) == std::ssize(text) ? 0 : 1);
        } catch (const std::exception& error) {
            std::cerr << error.what() + std::string("\n");
            _exit(1);
        }
    }

    void WaitForOne() {
        int status = 0;
        const auto ended = std::ranges::find(_jobs, wait(&status), &Job::Process);
        if (ended == _jobs.end())
            throw std::runtime_error("A worker is lost");
        ended->IsDone = true;
        --_running;
        _hasFailed |= status != 0;
        if (WIFSIGNALED(status))
            std::cerr << "A worker has ended with signal " << WTERMSIG(status) << '\n';

        for (; !_jobs.empty() && _jobs.front().IsDone; _jobs.pop_front()) {
            char text[4096];
            for (ssize_t size; (size = read(_jobs.front().Output, text, sizeof text)) > 0;)
                std::cout.write(text, size).flush();
            close(_jobs.front().Output);
        }
    }

    std::deque<Job> _jobs;  // not printed yet
    unsigned _running = 0;
    bool _hasFailed = false;
};

// Tunes the named rooms (by number) and events (by folder), or all.
bool Run(const std::filesystem::path& contentFolder, const std::set<std::string>& names) {
    const ServerContent content(contentFolder);
    const auto getName = [](const auto& event) { return event->Folder.filename().string(); };
    const auto isAsked = [&](const std::string& name) { return names.empty() || names.contains(name); };
    for (const std::string& name : names) {
        const ServerRoom* const room = content.FindRoom(FromText<std::int64_t>(name).value_or(0));
        if (room ? name != std::to_string(room->Id) : std::ranges::count(content.Events, name, getName) == 0)
            throw std::runtime_error(fmt::format("There is no room {0}, and no event {0}", name));
    }
    const std::filesystem::path folder = contentFolder / "tuning";
    SaveHarnessTables(content, folder);

    std::cout << "room  cards  newcomer wins  attentive wins  1, 2, 3 stars     seconds  for a ball"
              << std::endl;
    Workers workers;
    for (const ServerRoom& room : content.Rooms)
        if (isAsked(std::to_string(room.Id)))
            workers.Start([&] { return TuneRoom(content, room, folder); });
    for (const auto& event : content.Events) {
        if (!isAsked(getName(event)))
            continue;
        workers.Start([&] { return getName(event) + "\n"; });  // a heading for its rows
        for (const ServerRoom& room : event->Rooms)
            workers.Start([&] { return TuneRoom(content, room, event->Folder); });
    }
    return workers.Finish();
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    if (count < 2 || *arguments[1] == '-') {
        std::cerr << "usage: bingo-rooms CONTENT-FOLDER [ROOM-OR-EVENT…]\n";
        return 2;
    }
    try {
        return bingo::Run(arguments[1], {arguments + 2, arguments + count}) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
