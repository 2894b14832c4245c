// bingo: the game.
#include <iostream>

#include "app/BingoLogging.h"
#include "flows/BingoFlowTools.h"
#include "main/BingoApplicationStandard.h"
#include "main/MatchTrial.h"
#include "main/TapScript.h"
#include "platform/Window.h"

namespace bingo {
namespace {

constexpr const char* Usage = R"(usage: bingo [--size 1280x800] [--dpi 160]
       bingo --headless --shot FILE.png --at SECONDS    plays without window and sound, as fast as it can, and
                                                        ends with a picture of that moment
       bingo --match ROOM,CARDS,SEED                    straight into this match
       bingo --taps FILE                                with the taps of a file: see TapScript.h
)";

void CheckOptions(ScreenOptions& options) {
    const bool isHeadless = std::erase(options.Others, "--headless") > 0;
    if (!options.Others.empty() || (isHeadless && options.Shot.empty()))
        throw std::runtime_error(Usage);
}

void Run(const ScreenOptions& options, TapScript& taps, const std::optional<MatchTrial>& match) {
    BingoLogging logging;
    Device device = Device::OfThisMachine();
    Window window("Bingo", options, device);
    const auto speaker = window.IsWatched() ? Speaker::Open(BuiltInPack()) : nullptr;
    Desktop desktop;
    DesktopTest noDesktop;
    Clock clock(window.Pace());
    WebClient web;
    BingoApplicationStandard game(
        {device, clock, window.Screen(), web, window.IsWatched() ? desktop : noDesktop, speaker.get()});
    if (speaker)
        game.Stage().OnPaused.Add({speaker.get(), &Speaker::SetPaused});
    game.Main();
    if (match)
        BingoFlowTools::Start(*match);
    window.Run(game.Stage(), [&] {
        // A game that is faster than life would take each answer for a late one.
        window.IsWatched() ? web.Poll() : web.Wait();
        taps.Step(game.Stage());
        logging.ReportExceptions();
    });
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    try {
        bingo::ScreenOptions options = bingo::ScreenOptions::Read(count, arguments);
        bingo::TapScript taps = bingo::TapScript::Take(options);
        const std::optional<bingo::MatchTrial> match = bingo::MatchTrial::Take(options);
        bingo::CheckOptions(options);
        bingo::Run(options, taps, match);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
