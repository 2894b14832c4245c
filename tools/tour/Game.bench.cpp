// Measures the game as played in a window of 1280×800 without a graphics card, with its server process: how
// long it takes to start, what its frames cost on a tour through every screen, and its memory afterwards.
//
// Times leave out how long the game's thread waited for a core; this is printed too. Frames follow each other
// without a pause, so the threads that draw sprites have less time than in normal play.
#include <fmt/core.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fstream>
#include <iostream>

#include "app/AppStateController.h"
#include "app/scene/Service.h"
#include "app/settings/BingoPreferences.h"
#include "collection/CollectionDisplayController.h"
#include "collection/wheel/CollectionWheelController.h"
#include "collection/wheel/CollectionWheelSpinner.h"
#include "foundation/CountAllocations.h"
#include "foundation/saving/Files.h"
#include "main/Hurry.h"
#include "main/LocalGameTest.h"
#include "platform/drawing/Window.h"
#include "platform/sound/Speaker.h"
#include "platform/system/ChildProcess.h"
#include "tools/tour/Tour.h"
#include "tutorial/story/PopupStory.h"
#include "tutorial/story/ShowStory.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/PopupFader.h"

namespace bingo {
namespace {

double WallMilliseconds() {
    using namespace std::chrono;
    return duration<double, std::milli>(steady_clock::now().time_since_epoch()).count();
}

double MillisecondsWaitingForCore() {
    double running = 0, waiting = 0;
    std::ifstream("/proc/thread-self/schedstat") >> running >> waiting;
    return waiting / 1e6;
}

double Milliseconds() {
    return WallMilliseconds() - MillisecondsWaitingForCore();
}

double Median(std::vector<double> values) {
    std::ranges::sort(values);
    return values.at(values.size() / 2);
}

// Sets up the game like Bingo.main.cpp.
struct Program {
    Program(const std::filesystem::path& folder, Clock::Pace pace, const Leg& leg)
        : Machine{.PersistentDataFolder = folder}, Time(pace) {
        BingoService::Preferences->SaveInBackground();
        Game.Main(leg.Trial);
    }

    void BeforeFrame() {
        Web.Poll();
        HurryStart(Stage, [this](double seconds) { return Web.Wait(seconds); });
    }

    bool IsDark() const {
        const Ref<PopupFader> fader = BingoService::Service->FindObject<PopupFader>();
        return fader && fader->Screen->Object().Alpha > 0.95f;
    }

    Device Machine;
    Window View{"Benchmark", {}, Machine};
    Speaker Sound{BuiltInPack()};
    Clock Time;
    WebClient Web;
    HeadlessDesktop Outside;
    BingoApplicationStandard Game{{Machine, Time, View.Screen(), Web, Outside, &Sound}};
    Scene& Stage = Game.Stage();
};

// Returns whether the map is shown, perhaps behind a popup that slides in and blocks touches.
bool HasMapCome() {
    return LocalGameTest::IsMapInSight() ||
           (AppStateController::IsCurrentState(AppStateName::Map) && BingoService::Screen->ScreenCount() > 0);
}

// Runs in real time, in its own process. Leaves out what is for show: the pause after the login, the fade to
// the map, and the slide of a popup.
void Start(const std::filesystem::path& folder) {
    Program program(folder, Clock::Pace::RealTime, GetTour().front());
    program.View.Run(program.Stage, [&] {
        if (const Ref<PopupFader> fader = BingoService::Service->FindObject<PopupFader>())
            fader->Screen->DurationIn = fader->Screen->DurationOut = 0;
        if (!HasMapCome())  // otherwise the last frame has drawn it
            return program.BeforeFrame();
        std::cout << fmt::format("{} {}", Milliseconds(), program.Time.Steps()) << std::endl;
        program.Stage.Quit();
    });
}

double MeasureStart(const std::filesystem::path& folder) {
    WriteFile(folder / "Config.csv", "key,client\nTiming_Login_Play,0\n");
    std::vector<double> starts(5);
    fmt::print("From the start to the map:");
    for (double& start : starts) {
        const double before = WallMilliseconds();
        ChildProcess game(ProgramFolder() + "bench-game", {"--start", folder}, {});
        const std::string line = game.ReadLine(60);
        start = std::stod(line) - before;
        fmt::print(" {:.0f} ms ({} steps)", start, line.substr(line.find(' ') + 1));
    }
    fmt::print("\n");
    return Median(starts);
}

// Milliseconds per frame on the way to each stop, from the slowest walk.
struct Costs {
    std::map<std::string, double> Medians, Longest;
};

// Walks a leg of the tour, with a frame for each step.
class Walker {
  public:
    Walker(const std::filesystem::path& folder, const Leg& leg, Costs& costs)
        : _program(folder, Clock::Pace::WithSteps, leg), _leg(leg), _costs(costs) {}

    void Walk() { _leg.Walk(_visitor); }

    int CountStillFramesThatAllocate(int frames, double (*secondsOf)(int frame)) {
        _visitor.Wait(11);  // until the countdowns have shown each digit, which allocates once
        int count = 0;
        for (int frame = 0; frame < frames; ++frame) {
            const int before = Allocations;
            _program.BeforeFrame();
            _program.Stage.Frame(secondsOf(frame));
            _program.View.Draw(_program.Stage);
            count += Allocations != before;
        }
        return count;
    }

    // Drags the map and the store, turns the wheel, and shows a story.
    void Move() {
        const auto drag = [&](const std::string& name, float y) {
            for (const int side : {1, 1, 1, 1, -1, -1, -1, -1})
                _visitor.Play(fmt::format("drag {},{} {},{}", 300 * side, y, -300 * side, y));
            EndStretch(name, _frames.size());
        };
        drag("the map, dragged", 250);
        _visitor.Tap("diamondStoreButton");
        _visitor.StopAt("store-diamonds");
        drag("the store, dragged", -60);
        _visitor.BackToMap();

        CollectionWheelController& wheel = *BingoPopup::ShowCollectionWheel(3005).WheelController;
        _visitor.StopAt("wheel");
        wheel.SpinButton->OnClick();
        _visitor.Wait(0.5);
        _visitor.WaitUntil("The prize", [&] { return !wheel.WheelSpinner->IsSpinning(); });
        EndStretch("the wheel, turning", _frames.size());
        _visitor.Wait(3);
        _visitor.BackToMap();

        BingoService::Preferences->Set(BingoFlowTools::StorySeenKey, 0);
        BingoFlowTools::StartRoutine([] { return BingoFlowTools::ShowStory(21, 0); });
        _visitor.WaitFor<PopupStory>();
        _visitor.Wait(5);
        EndStretch("a story, drifting", _frames.size());
        BingoService::Preferences->Set(BingoFlowTools::StorySeenKey, INT32_MAX);
        _visitor.Play("until ButtonOptions Story");
        _visitor.BackToMap();
        _visitor.StopAt("map");
    }

  private:
    // Takes a step and draws it. The visitor's work since the last frame counts too, since that opens popups.
    // Waiting for the server doesn't.
    void TakeFrame() {
        const double visitors = Milliseconds() - _frameEnd;
        _program.Web.Wait();
        const bool counts = !_program.IsDark() && !IsStarting();  // the start is measured separately
        const double before = Milliseconds();
        _program.Stage.Step();
        _program.View.Draw(_program.Stage);
        _frameEnd = Milliseconds();
        if (counts)
            _frames.push_back(_frameEnd - before + visitors);
    }

    void EndStretch(const std::string& name, std::size_t restingFrames) {
        if (_frames.empty())
            return;
        _costs.Longest[name] = std::max(_costs.Longest[name], std::ranges::max(_frames));
        _frames.erase(_frames.begin(), _frames.end() - std::min(restingFrames, _frames.size()));
        _costs.Medians[name] = std::max(_costs.Medians[name], Median(std::exchange(_frames, {})));
    }

    Program _program;
    const Leg& _leg;
    Costs& _costs;
    Visitor _visitor{_program.Stage, [this] { TakeFrame(); },
                     [this](const Stop& stop) { EndStretch(stop.Name, Clock::StepsPerSecond); }};
    std::vector<double> _frames;  // since the last stop
    double _frameEnd = Milliseconds();
};

double PrintWorst(const char* what, const std::map<std::string, double>& byStop) {
    std::vector<std::pair<std::string, double>> sorted(byStop.begin(), byStop.end());
    std::ranges::sort(sorted, std::greater(), &std::pair<std::string, double>::second);
    fmt::print("{}:\n", what);
    for (const auto& [name, milliseconds] : sorted | std::views::take(12))
        fmt::print("{:7.1f} ms  {}\n", milliseconds, name);
    return sorted.at(0).second;
}

// Returns the process's memory in MB, without program files, which the system can read again.
double MeasureMemory(std::string_view when) {
    const auto heap = mallinfo2();
    double size = 0, resident = 0, ofFiles = 0;
    std::ifstream("/proc/self/statm") >> size >> resident >> ofFiles;
    const double held = (resident - ofFiles) * getpagesize() / 1e6;
    fmt::print("Memory {}: {:.0f} MB held, {:.0f} MB of the heap in use, and {:.0f} MB of programs' files\n",
               when, held, double(heap.uordblks + heap.hblkhd) / 1e6, ofFiles * getpagesize() / 1e6);
    return held;
}

bool Measure() {
    const ThrowAwayFolder data;
    Costs costs;
    std::optional<Walker> walker(std::in_place, data.Path(), GetTour().front(), costs);
    double memory = 0;
    for (const char* const when : {"after one walk", "after two"}) {
        walker->Walk();
        walker->Move();
        memory = std::max(memory, MeasureMemory(when));
    }
    const int ofEven = walker->CountStillFramesThatAllocate(300, [](int) { return Clock::StepSeconds; });
    // Uneven, as on a display. Now and then a pulsing sprite stops in a new size, which allocates.
    constexpr int MaxNewSizes = 10;
    const int ofUneven = walker->CountStillFramesThatAllocate(
        1800, [](int frame) { return (1 + 0.1 * std::sin(frame)) / 60; });
    fmt::print("Of 300 even frames of a still map, {} allocate; of 1800 uneven ones, {}\n", ofEven, ofUneven);
    walker.reset();
    for (const Leg& leg : GetTour() | std::views::drop(1)) {
        const ThrowAwayFolder folder;
        Walker other(folder.Path(), leg, costs);
        other.Walk();
        memory = std::max(memory, MeasureMemory(fmt::format("after the leg \"{}\"", leg.Name)));
    }

    const double median = PrintWorst("The median frame", costs.Medians);
    const double longest = PrintWorst("The longest frame, on the way to", costs.Longest);
    fmt::print("The game's thread stood in line for {:.1f} s, which don't count\n",
               MillisecondsWaitingForCore() / 1000);
    const double start = MeasureStart(data.Path());
    fmt::print("start {:.0f} ms, median frame {:.1f} ms, longest frame {:.1f} ms, memory {:.0f} MB\n", start,
               median, longest, memory);
    return ofEven == 0 && ofUneven <= MaxNewSizes;
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    // A window and a speaker as usual, but without real devices.
    setenv("SDL_VIDEODRIVER", "dummy", true);
    setenv("SDL_DISPLAY_USABLE_BOUNDS", "0,0,1920,1080", true);  // so that the window keeps its size
    setenv("SDL_AUDIODRIVER", "dummy", true);
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    try {
        if (count != 3)
            return bingo::Measure() ? 0 : 1;
        bingo::Start(arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
