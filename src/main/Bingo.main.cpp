// bingo: the game.
#include <iostream>

#include "app/log/BingoLogging.h"
#include "foundation/saving/Files.h"
#include "main/BingoApplicationStandard.h"
#include "main/MatchTrial.h"
#include "main/TapScript.h"
#include "platform/drawing/Window.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

constexpr const char* Usage = R"(usage: bingo [--size 1280x800] [--dpi 160]
       bingo --match ROOM,CARDS,SEED                    straight into this match
       bingo --taps FILE                                with the taps of a file: see TapScript.h
       bingo --headless --taps FILE                     without window and sound, as fast as it can, to the
                                                        end of the file
       bingo --headless --shot FILE.png --at SECONDS    the same up to that moment, with a picture of it
)";

struct Options {
    ScreenOptions Screen;
    std::optional<std::string> TapsFile;
    std::string Taps;
    std::optional<MatchTrial> Match;
};

Options ReadOptions(int count, char** arguments) {
    Options options;
    options.TapsFile = ScreenOptions::Read(count, arguments).TakeOther("--taps");
    if (options.TapsFile) {
        const std::optional<std::string> text = ReadFile(*options.TapsFile);
        if (!text)
            throw std::runtime_error("There is no file " + *options.TapsFile);
        options.Taps = *text;
    }

    // Those of the script come first, so that the command line can ask for another size.
    std::vector<std::string> ofScript = TapScript::ReadOptions(options.Taps);
    std::vector<char*> all(arguments, arguments + count);
    for (auto word = ofScript.rbegin(); word != ofScript.rend(); ++word)
        all.insert(all.begin() + 1, word->data());
    ScreenOptions& screen = options.Screen = ScreenOptions::Read(int(all.size()), all.data());
    screen.TakeOther("--taps");
    options.Match = MatchTrial::Take(screen);
    if (!screen.Others.empty() || (screen.IsHeadless && screen.Shot.empty() && !options.TapsFile))
        throw std::runtime_error(Usage);
    return options;
}

void Run(const Options& options) {
    BingoLogging logging;
    std::optional<TapScript> taps;
    if (options.TapsFile)
        taps.emplace(*options.TapsFile, options.Taps);
    Device device = Device::OfThisMachine();
    Window window("Bingo", options.Screen, device);
    const auto speaker = window.IsWatched() ? Speaker::Open(BuiltInPack()) : nullptr;
    Desktop desktop;
    DesktopTest noDesktop;
    Clock clock(window.Pace());
    WebClient web;
    BingoApplicationStandard game(
        {device, clock, window.Screen(), web, window.IsWatched() ? desktop : noDesktop, speaker.get()});
    Scene& scene = game.Stage();
    if (speaker)
        scene.OnPaused.Add({speaker.get(), &Speaker::SetPaused});
    if (taps && !window.IsWatched())
        taps->TakeShot = [&](const std::filesystem::path& file) { window.TakeShot(scene, file); };
    const bool endsWithTaps = !window.IsWatched() && options.Screen.Shot.empty();

    game.Main();
    if (options.Match)
        BingoFlowTools::Start(*options.Match);
    window.Run(scene, [&] {
        // A game that is faster than life would take each answer for a late one.
        window.IsWatched() ? web.Poll() : web.Wait();
        if (taps)
            taps->Step(scene);
        if (taps && (taps->HasFailed() || (endsWithTaps && taps->IsOver())))
            scene.Quit();
        logging.ReportExceptions();
    });
    if (taps && endsWithTaps)
        taps->Finish(scene);
    if (taps && taps->HasFailed())
        throw std::runtime_error(taps->Failure());
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    try {
        bingo::Run(bingo::ReadOptions(count, arguments));
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
