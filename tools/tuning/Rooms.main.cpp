// bingo-rooms CONTENT [ROOM]: tunes the matches of content/tuning and shows how they play.
// The README there tells more.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <iostream>

#include "foundation/saving/Files.h"
#include "server/ServerContent.h"
#include "tools/tuning/BingoFlowGameplayTuning.h"
#include "tools/tuning/BingoTuningStatistics.h"
#include "tools/tuning/SimulatedPlayer.h"
#include "tools/tuning/TuningServices.h"

namespace bingo {
namespace {

constexpr int PopulationCount = 5000;  // matches that tell when opponents call bingo
constexpr int MatchCount = 2000;       // matches of each kind of player
constexpr double MatchSeconds = 150;   // that half of them last at most

// What a share of the values doesn't exceed.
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

// The matches in a room with so many cards.
class RoomTuner {
  public:
    RoomTuner(TuningServices& services, const BnMatchTuningDto& tuning, std::int64_t roomId, int cardNumber)
        : _services(services), _tuning(tuning) {
        _meta->RoomId = roomId;
        _meta->CardNumber = cardNumber;
    }

    // The first star is what the room asks for, before the cards are chosen: those that are tuned first set
    // it.
    void Tune(std::optional<int>& scoreOfFirstStar) {
        _tuning.StarThresholds = {0, 0, 0};
        TuneOpponents();
        TuneSpeed();
        TuneStars();
        scoreOfFirstStar = _tuning.StarThresholds[0] = scoreOfFirstStar.value_or(_tuning.StarThresholds[0]);
    }
    void Save(const std::filesystem::path& folder) const {
        WriteFile(folder / fmt::format("room-{}-cards-{}.json", _meta->RoomId, _meta->CardNumber),
                  fmt::format("{{\n"
                              "  \"HopperSpeed\": {:.1f},\n"
                              "  \"StarThresholds\": {},\n"
                              "  \"DistributionBingo\": {},\n"
                              "  \"DistributionObjective\": {}\n"
                              "}}\n",
                              _tuning.HopperSpeed, ToJson(_tuning.StarThresholds),
                              ToJson(_tuning.DistributionBingo), ToJson(_tuning.DistributionObjective)));
    }
    void Show() {
        const PlayedMatches newcomer = Play(PlayerSkill::Newcomer);
        const PlayedMatches attentive = Play(PlayerSkill::Attentive);
        std::cout << fmt::format("{:4} {:6} {:11} % {:11} % {:6} {:3} {:3} % {:7.0f} to {:.0f}\n",
                                 _meta->RoomId, _meta->CardNumber, newcomer.PercentWon(),
                                 attentive.PercentWon(), attentive.PercentWithStars(1),
                                 attentive.PercentWithStars(2), attentive.PercentWithStars(3),
                                 attentive.QuantileOfWon(&PlayedMatch::Seconds, 0.1),
                                 attentive.QuantileOfWon(&PlayedMatch::Seconds, 0.9))
                  << std::flush;
    }

  private:
    // Opponents call bingo when many others would who play alone and miss nothing.
    void TuneOpponents() {
        auto alone = std::make_shared<BnMatchTuningDto>(_tuning);
        alone->PlayerNumber = 0;
        alone->BonusBall.clear();
        alone->DistributionBingo = alone->DistributionObjective =
            std::vector<std::int32_t>(_tuning.BallNumber);
        BingoTuningStatistics statistics(*_services.Game);
        for (int i = 0; i < PopulationCount; ++i) {
            DrawSeeds();
            BingoFlowGameplayTuning::PlayMatch(*_services.Game, _meta, alone);
            statistics.HandleGameEnd();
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
        const int balls = Play(PlayerSkill::Attentive).QuantileOfWon(&PlayedMatch::Balls, 0.5);
        _tuning.HopperSpeed = std::round(MatchSeconds / std::max(balls, 1) * 10) / 10;
    }

    // Who does what the room asks has the first star, half of those who win have two, and one in ten has all.
    void TuneStars() {
        const PlayedMatches matches = Play(PlayerSkill::Attentive);
        const auto getScore = [&](int PlayedMatch::* score, double share) {
            return matches.QuantileOfWon(score, share) / 100 * 100;
        };
        _tuning.StarThresholds = {getScore(&PlayedMatch::ScoreInPlay, 0.01),
                                  getScore(&PlayedMatch::Score, 0.5), getScore(&PlayedMatch::Score, 0.9)};
    }

    PlayedMatches Play(const PlayerSkill& skill) {
        SimulatedPlayer player(_services.Time, *_services.Game, skill, _random);
        const auto tuning = std::make_shared<BnMatchTuningDto>(_tuning);
        PlayedMatches matches;
        for (int i = 0; i < MatchCount; ++i) {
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
    SystemRandom _random{1};  // the same room gives the same numbers
};

// What the rooms ask, as bingo-tuning reads it.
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

void Run(const std::filesystem::path& contentFolder, std::optional<std::int64_t> onlyRoom) {
    const ServerContent content(contentFolder);
    if (onlyRoom && !content.FindRoom(*onlyRoom))
        throw std::runtime_error(fmt::format("There is no room {}", *onlyRoom));
    const std::filesystem::path folder = contentFolder / "tuning";
    SaveHarnessTables(content, folder);
    TuningServices services;
    services.UseStaticData(content.StaticData);

    std::cout << "room  cards  newcomer wins  attentive wins  1, 2, 3 stars   seconds\n";
    for (const ServerRoom& room : content.Rooms) {
        if (room.Id != onlyRoom.value_or(room.Id))
            continue;
        std::optional<int> scoreOfFirstStar;
        for (const int cardNumber : {1, 2, 4}) {
            RoomTuner tuner(services, room.Untuned, room.Id, cardNumber);
            tuner.Tune(scoreOfFirstStar);
            tuner.Save(folder);
            tuner.Show();
        }
    }
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    const auto room = count == 3 ? bingo::FromText<std::int64_t>(arguments[2]) : std::nullopt;
    if (count != 2 && !room) {
        std::cerr << "usage: bingo-rooms CONTENT-FOLDER [ROOM]\n";
        return 2;
    }
    try {
        bingo::Run(arguments[1], room);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
