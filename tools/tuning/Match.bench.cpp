// bench-match: times matches played ball by ball, as in bingo-tuning, and step by step, as in the game.
#include <fmt/format.h>
#include <malloc.h>

#include <algorithm>
#include <chrono>

#include "foundation/CountAllocations.h"
#include "tools/tuning/BingoFlowGameplayTuning.h"
#include "tools/tuning/BingoTuningStatistics.h"
#include "tools/tuning/TuningServices.h"

namespace bingo {
namespace {

// Asks for more bingos than two cards have, so that all balls are called.
BnMatchStartResponse CreateMatch() {
    BingoFlowGameplayTuning flow;
    flow.Tables = {
        .BnRoom = {{.id = 1}},
        .BnRoomRequirement = {{.bnRoom_id = 1, .requirement = BnRequirementType::Bingo, .quantity = 99}}};
    return flow.CreateMatchResponse(1, 2, BingoDefines::BallNumber);
}

// Returns the number of heap allocations after the set-up.
int PlayWithTicks(TuningServices& services, const BnMatchStartResponse& match) {
    BingoGame& game = *services.Game;
    game.InitGameplay(match.Meta, match.Tuning);
    game.BingoGameStatsHandler.BingoCounter.OffsetBingoLimit(99);  // enough for all opponents
    const int allocations = Allocations;
    while (game.CanPlayOn()) {
        services.Time.AdvanceStep();
        game.Tick();
        if (game.BallHopper.TimeAfterBall != 0)
            continue;  // no new ball
        game.DaubingTool.DaubSquaresCalled();
        game.DaubingTool.BingoAllCards();
    }
    return Allocations - allocations;
}

// Returns the median time of this many matches, each with new seeds.
double MedianMicroseconds(int count, BnMatchMetaDto& meta, const auto& play) {
    SystemRandom random(count);
    std::vector<double> times;
    for (int i = 0; i < count; ++i) {
        const auto start = std::chrono::steady_clock::now();
        for (std::int32_t* const seed : {&meta.CardSeed1, &meta.CardSeed2, &meta.GameSeed1, &meta.GameSeed2})
            *seed = random.Range(1, 65536);
        play();
        times.push_back(
            std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::nth_element(times, times.begin() + count / 2);
    return times[count / 2];
}

void MeasureSimulated(TuningServices& services) {
    const BnMatchStartResponse match = CreateMatch();
    BingoTuningStatistics statistics(*services.Game);
    const auto play = [&] {
        BingoFlowGameplayTuning::PlayMatch(*services.Game, match.Meta, match.Tuning);
        statistics.HandleGameEnd();
    };
    MedianMicroseconds(10'000, *match.Meta, play);  // warms up, so that whatever allocates once has done so
    const std::size_t heap = mallinfo2().uordblks;
    const double microseconds = MedianMicroseconds(100'000, *match.Meta, play);
    const auto growth = static_cast<std::ptrdiff_t>(mallinfo2().uordblks - heap);
    fmt::print("{} KB more on the heap after 100,000 matches (must be 0)\n", growth / 1024);
    fmt::print("{:.1f} us a simulated match (at most 50)\n", microseconds);
}

void MeasureTicked(TuningServices& services) {
    const BnMatchStartResponse match = CreateMatch();
    BnMatchTuningDto& tuning = *match.Tuning;
    tuning.DistributionBingo = tuning.DistributionObjective = std::vector(BingoDefines::BallNumber, 1);
    tuning.PlayerNumber = 60;
    tuning.HopperSpeed = 3;
    int allocations = 0;
    const double microseconds =
        MedianMicroseconds(2000, *match.Meta, [&] { allocations = PlayWithTicks(services, match); });
    fmt::print("{} times it takes from the heap while it is played (must be 0)\n", allocations);
    fmt::print("{:.1f} us a match of {} ticks with 60 opponents\n", microseconds, services.Game->Frame);
}

}  // namespace
}  // namespace bingo

int main() {
    bingo::TuningServices services;
    bingo::MeasureSimulated(services);
    bingo::MeasureTicked(services);
}
