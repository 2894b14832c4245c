// What a whole frame of the fullest match costs the processor: four cards with every square daubed, on
// 1280×800. Then all of them win at once, with confetti and stamps that turn to gold. With a display that has
// a graphics card it is measured as well.
#include <fmt/core.h>

#include <chrono>
#include <ctime>

#include "foundation/CountAllocations.h"
#include "match/display/MatchStage.h"
#include "online/MatchTuning.h"
#include "platform/Window.h"

namespace bingo {
namespace {

double ThreadMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

void DaubAll(BingoGame& game) {
    for (BingoCard& card : game.Cards)
        for (BingoSquare& square : card.Squares)
            game.DaubingTool.Daub(square, true);
}

void Measure(const ScreenOptions& options) {
    const auto start = std::chrono::steady_clock::now();
    Device device;
    Window window("Benchmark", options, device);
    Clock time;
    Scene scene(time);
    scene.Screen = &window.Screen();
    MatchStage match(scene);
    const auto measureFrame = [&] {
        const double before = ThreadMilliseconds();
        scene.Step();
        window.Draw(scene);
        return ThreadMilliseconds() - before;
    };
    const auto begin = [&] {
        match.Begin({.CardNumber = 4, .CardSeed1 = 1, .CardSeed2 = 2, .GameSeed1 = 3, .GameSeed2 = 4},
                    *ReadMatchTuning(MatchTuningFolder(), 1, 4));
        DaubAll(*match.Game);
    };

    begin();
    measureFrame();
    const std::chrono::duration<double, std::milli> untilShown = std::chrono::steady_clock::now() - start;
    fmt::print("{}: first frame after {:.0f} ms", device.GraphicsName, untilShown.count());

    double quiet = 1e9;  // the machine may have other work to do
    for (int i = 0; i < 300; ++i)
        quiet = std::min(quiet, measureFrame());
    const int before = Allocations;
    measureFrame();
    fmt::print(", then {:.2f} ms with {} allocations", quiet, Allocations - before);

    constexpr int WinningFrames = 45;
    double winning = 1e9;
    for (int i = 0; i < 10; ++i) {
        begin();
        match.Game->DaubingTool.BingoAllCards();
        double sum = 0;
        for (int frame = 0; frame < WinningFrames; ++frame)
            sum += measureFrame();
        winning = std::min(winning, sum / WinningFrames);
    }
    fmt::print(", {:.2f} ms while all cards win\n", winning);
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    try {
        Measure({});
    } catch (const std::exception& error) {
        fmt::print("{}\n", error.what());
    }
    Measure({.Shot = "frame.png"});
}
