// bingo: the game.
#include <iostream>

#include "app/BingoService.h"
#include "app/log/BingoLogging.h"
#include "app/log/ExceptionQueue.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "main/BingoApplicationStandard.h"
#include "main/Hurry.h"
#include "main/TapScript.h"
#include "platform/drawing/Window.h"

namespace bingo {
namespace {

constexpr const char* Usage = R"(usage: bingo [--size 1280x800] [--dpi 160]
       bingo --match ROOM,CARDS,SEED                    straight into this match, as a throw-away player
       bingo --progress N                               as a throw-away player who has won rooms 1 to N
       bingo --streak DAYS,MISSED                       as a player who came DAYS days in a row, then missed MISSED
       bingo --tutorials due|done                       with tutorials and story scenes, or without
       bingo --seed N                                   with the same random numbers each time
       bingo --date 2027-01-02T12:00                    from that moment on, in UTC
       bingo --open gifts                               the plain gift screen, once the map is idle
       bingo --network logout                           leaves the stand-in social network first
       bingo --notification '{"jumpto": "shop"}'        as if a tap on this notification had opened the game
       bingo --taps FILE                                with the taps of a file: see TapScript.h
       bingo --headless --taps FILE                     without window and sound, as fast as it can, to the
                                                        end of the file
       bingo --headless --shot FILE.png --at SECONDS    the same, but ends at that second with a picture of it
)";

struct Options {
    ScreenOptions Screen;
    std::optional<std::string> TapsFile;
    std::string Taps;
    bingo::Trial Trial;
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

    // The script's options come first, so that a --size on the command line overrides the script's.
    std::vector<std::string> ofScript = TapScript::ReadOptions(options.Taps);
    std::vector<char*> all(arguments, arguments + count);
    for (auto word = ofScript.rbegin(); word != ofScript.rend(); ++word)
        all.insert(all.begin() + 1, word->data());
    ScreenOptions& screen = options.Screen = ScreenOptions::Read(int(all.size()), all.data());
    screen.TakeOther("--taps");
    options.Trial = Trial::Take(screen);
    if (!screen.Others.empty() || (screen.IsHeadless && screen.Shot.empty() && !options.TapsFile))
        throw std::runtime_error(Usage);
    return options;
}

// Makes the game use another data folder, with a copy of Config.csv but nothing else.
void MoveOut(Device& device, const std::filesystem::path& folder) {
    if (const std::optional<std::string> settings = ReadFile(device.PersistentDataFolder / "Config.csv"))
        WriteFile(folder / "Config.csv", *settings);
    device.PersistentDataFolder = folder;
}

void Run(const Options& options) {
    BingoLogging logging;
    ExceptionQueue exceptions;
    std::optional<TapScript> taps;
    if (options.TapsFile)
        taps.emplace(*options.TapsFile, options.Taps);
    Device device = Device::OfThisMachine();
    std::optional<ThrowAwayFolder> throwAway;
    if (options.Trial.HasThrowAwayPlayer())
        MoveOut(device, throwAway.emplace().Path());
    Window window("Bingo", options.Screen, device);
    // Never destroyed: closing waits for the device, for ever if that has stalled.
    static Speaker* const speaker = window.IsVisible() ? new Speaker(BuiltInPack()) : nullptr;
    Desktop desktop;
    HeadlessDesktop noDesktop;
    Clock clock(window.Pace());
    WebClient web;
    BingoApplicationStandard game(
        {device, clock, window.Screen(), web, window.IsVisible() ? desktop : noDesktop, speaker});
    Scene& scene = game.Stage();
    if (window.IsVisible())
        BingoService::Preferences->SaveInBackground();
    if (speaker)
        scene.OnPaused.Add({speaker, &Speaker::SetPaused});
    if (taps && !window.IsVisible())
        taps->TakeShot = [&](const std::filesystem::path& file) { window.TakeShot(scene, file); };
    const bool endsWithTaps = !window.IsVisible() && options.Screen.Shot.empty();

    game.Main(options.Trial);
    window.Run(scene, [&] {
        if (window.IsVisible()) {
            web.Poll();
            HurryStart(scene, [&](double seconds) { return web.Wait(seconds); });
        } else {
            web.Wait();  // the clock runs faster than real time, so responses would seem late
        }
        if (taps)
            taps->Step(scene);
        if (taps && (taps->HasFailed() || (endsWithTaps && taps->IsOver())))
            scene.Quit();
        exceptions.ReportExceptions();
    });
    exceptions.ReportExceptions();  // of the last frame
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
