// The game as a player meets it, in a window of 1280×800 that the processor draws, with its server beside it:
// how long it takes to start, what its frames cost on a tour through every screen, and its memory afterwards.
//
// Times are those of the clock on the wall, less what the game's thread stood in line for a core.
#include <fmt/core.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <iostream>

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

double MillisecondsInLine() {
    double running = 0, waiting = 0;
    std::ifstream("/proc/thread-self/schedstat") >> running >> waiting;
    return waiting / 1e6;
}

double Milliseconds() {
    return WallMilliseconds() - MillisecondsInLine();
}

double Median(std::vector<double> values) {
    std::ranges::sort(values);
    return values.at(values.size() / 2);
}

// What Bingo.main.cpp makes.
struct Program {
    Program(const std::filesystem::path& folder, Clock::Pace pace)
        : Machine{.PersistentDataFolder = folder}, Time(pace) {
        Game.Main(GetTour().front().Trial);
    }

    bool IsDark() const {
        const Ref<PopupFader> fader = BingoService::Service->FindObject<PopupFader>();
        return fader && fader->Screen->Object().Alpha > 0.95f;
    }

    Device Machine;
    Window View{"Benchmark", {}, Machine};
    const std::unique_ptr<Speaker> Sound = Speaker::Open(BuiltInPack());
    Clock Time;
    WebClient Web;
    bingo::Hurry Hurry{Web};
    DesktopTest Outside;
    BingoApplicationStandard Game{{Machine, Time, View.Screen(), Hurry, Outside, Sound.get()}};
    Scene& Stage = Game.Stage();
};

// In a process of its own, and in real time. For show are a pause after the login, and the fade to the map.
void Start(const std::filesystem::path& folder) {
    Program program(folder, Clock::Pace::RealTime);
    program.View.Run(program.Stage, [&] {
        if (const Ref<PopupFader> fader = BingoService::Service->FindObject<PopupFader>())
            fader->Screen->DurationIn = fader->Screen->DurationOut = 0;
        program.Hurry.BeforeFrame(program.Stage);
        if (!LocalGameTest::IsMapInSight())
            return;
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

// Walks the first leg of the tour, with a frame for each step.
class Walker {
  public:
    explicit Walker(const std::filesystem::path& folder) : _program(folder, Clock::Pace::WithSteps) {
        _visitor.BackToMap();
        _frames.clear();
    }

    void Walk() {
        GetTour().front().Walk(_visitor);
        Move();
    }

    // Of ten seconds. Once a second its countdowns get a new text.
    int CountStillFramesThatAllocate() {
        _visitor.Wait(5);
        int count = 0;
        for (int frame = 0; frame < 10 * Clock::StepsPerSecond; ++frame) {
            const int before = Allocations;
            _program.Hurry.BeforeFrame(_program.Stage);
            _program.Stage.Step();
            _program.View.Draw(_program.Stage);
            count += Allocations != before;
        }
        return count;
    }

    std::map<std::string, double> Medians, Longest;  // by the stop at their end

  private:
    // All that scrolls or turns.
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

    // What the visitor has done since the last one counts too: he opens popups. But no frame waits for the
    // server, which here answers before the next.
    void TakeFrame() {
        const double visitors = Milliseconds() - _frameEnd;
        _program.Web.Wait();
        const bool wasDark = _program.IsDark();
        const double before = Milliseconds();
        _program.Stage.Step();
        _program.View.Draw(_program.Stage);
        _frameEnd = Milliseconds();
        if (!wasDark)
            _frames.push_back(_frameEnd - before + visitors);
    }

    void EndStretch(const std::string& name, std::size_t restingFrames) {
        if (_frames.empty())
            return;
        Longest[name] = std::max(Longest[name], std::ranges::max(_frames));
        _frames.erase(_frames.begin(), _frames.end() - std::min(restingFrames, _frames.size()));
        Medians[name] = Median(std::exchange(_frames, {}));
    }

    Program _program;
    Visitor _visitor{_program.Stage, [this] { TakeFrame(); },
                     [this](const Stop& stop) { EndStretch(stop.Name, Clock::StepsPerSecond); }};
    std::vector<double> _frames;  // since the last stop
    double _frameEnd = 0;
};

double PrintWorst(const char* what, const std::map<std::string, double>& byStop) {
    std::vector<std::pair<std::string, double>> sorted(byStop.begin(), byStop.end());
    std::ranges::sort(sorted, std::greater(), &std::pair<std::string, double>::second);
    fmt::print("{}:\n", what);
    for (const auto& [name, milliseconds] : sorted | std::views::take(12))
        fmt::print("{:7.1f} ms  {}\n", milliseconds, name);
    return sorted.at(0).second;
}

double MeasureMemory() {
    const auto heap = mallinfo2();
    const double inUse = double(heap.uordblks + heap.hblkhd) / 1e6;
    double size = 0, resident = 0, ofFiles = 0;
    std::ifstream("/proc/self/statm") >> size >> resident >> ofFiles;
    fmt::print("Memory: {:.0f} MB of the heap in use; {:.0f} MB resident, beside the files of programs\n",
               inUse, (resident - ofFiles) * getpagesize() / 1e6);
    return inUse;
}

void Measure() {
    const TestFolder data;
    std::optional<Walker> walker(data.Path());
    MeasureMemory();
    walker->Walk();
    MeasureMemory();
    walker->Walk();
    const double memory = MeasureMemory();
    fmt::print("Of 300 frames of a still map, {} allocate\n", walker->CountStillFramesThatAllocate());
    const double median = PrintWorst("The median frame", walker->Medians);
    const double longest = PrintWorst("The longest frame, on the way to", walker->Longest);
    walker.reset();
    const double start = MeasureStart(data.Path());
    fmt::print("start {:.0f} ms, median frame {:.1f} ms, longest frame {:.1f} ms, memory {:.0f} MB\n", start,
               median, longest, memory);
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    // A window and a speaker as ever, but nothing behind them.
    setenv("SDL_VIDEODRIVER", "dummy", true);
    setenv("SDL_AUDIODRIVER", "dummy", true);
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    try {
        count == 3 ? bingo::Start(arguments[2]) : bingo::Measure();
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
