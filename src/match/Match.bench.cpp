#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>

#include "foundation/CountAllocations.h"
#include "match/BingoRoomStatistics.h"
#include "match/MatchTest.h"

// Plays matches as tuning does, which pulls one ball after the other, and as the game does, step by step.

namespace bingo {
namespace {

// What tuning wants to know of a room.
class Statistics {
  public:
    explicit Statistics(TestMatch& match) : _match(match) {
        match.Bus.AddListener<OnBingoCalled>({this, &Statistics::HandleBingoCalled});
        match.Bus.AddListener<OnScoreChanged>({this, &Statistics::HandleScoreChanged});
    }

  private:
    int Ball() const { return _match->BallHopper.BallSequence; }
    void HandleBingoCalled(const OnBingoCalled& call) { _room.Notify("bingo-any", Ball(), call.BingoCount); }
    void HandleScoreChanged(const OnScoreChanged& change) { _room.Notify("score", Ball(), change.Score); }

    TestMatch& _match;
    BingoRoomStatistics _room{BingoDefines::BallNumber};
};

void PlayWithoutTicks(TestMatch& match, const TestMatchOptions& options) {
    match.SetUp(options);
    while (match->BallHopper.HasBalls()) {
        match->PullBall();
        match->BlockerManager.Tick();
        match->BingoGameInput.Step();
        match->DaubingTool.DaubSquaresCalled();
        match->DaubingTool.BingoAllCards();
    }
}

// Returns how often it took something from the heap after its set-up.
int PlayWithTicks(TestMatch& match, const TestMatchOptions& options) {
    match.SetUp(options);
    const int allocations = Allocations;
    while (match->BallHopper.HasBalls()) {
        match.Step();
        if (match->BallHopper.TimeAfterBall != 0)
            continue;  // no new ball
        match->DaubingTool.DaubSquaresCalled();
        match->DaubingTool.BingoAllCards();
    }
    return Allocations - allocations;
}

double MedianMicroseconds(int count, const std::function<void(int)>& play) {
    std::vector<double> times;
    for (int i = 1; i <= count; ++i) {
        const auto start = std::chrono::steady_clock::now();
        play(i);
        times.push_back(
            std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::nth_element(times, times.begin() + count / 2);
    return times[count / 2];
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    TestMatch match;
    const Statistics statistics(match);
    TestMatchOptions options{.Cards = 2};  // 99 bingos are more than two cards have: all balls are called

    const auto simulate = [&](int seed) {
        options.Seed = seed;
        PlayWithoutTicks(match, options);
    };
    MedianMicroseconds(100'000, simulate);  // until all lists are as long as they get
    const std::size_t heap = mallinfo2().uordblks;
    const double simulated = MedianMicroseconds(100'000, simulate);
    const auto growth = static_cast<std::ptrdiff_t>(mallinfo2().uordblks - heap);
    std::printf("%td KB more on the heap after 100,000 matches (must be 0)\n", growth / 1024);
    std::printf("%.1f us a simulated match (at most 50)\n", simulated);

    options.Tuning.PlayerNumber = 60;
    int allocations = 0;
    const double played = MedianMicroseconds(2000, [&](int seed) {
        options.Seed = seed;
        allocations = PlayWithTicks(match, options);
    });
    std::printf("%d times it takes from the heap while it is played (must be 0)\n", allocations);
    std::printf("%.1f us a match of %.0f ticks with 60 opponents\n", played, double(match->Frame));
}
