// bingo-tour: a picture of every screen and popup, and what is wrong with them.
#include "tools/tour/Tour.h"

#include <sys/wait.h>
#include <unistd.h>

#include <iostream>
#include <thread>

#include "app/ServiceLanguage.h"
#include "foundation/saving/Files.h"
#include "platform/drawing/Window.h"
#include "tools/tour/Inspection.h"

namespace bingo {
namespace {

constexpr const char* Usage =
    R"(usage: bingo-tour FOLDER   writes the pictures there, and index.html shows them side by side
       bingo-tour --check  takes none, which is quicker
       --only 960x640-fr   of the sizes 1280x800, 1024x768 and 960x640, in each language
       --leg guest         of the legs in Tour.cpp
)";

// The screen and language of a round.
struct View {
    int Width = 0, Height = 0;
    double Dpi = 0;
    std::string Language;
    std::string Name() const { return fmt::format("{}x{}-{}", Width, Height, Language); }
};

struct Options {
    std::filesystem::path Folder;  // empty: no pictures
    std::vector<View> Views;
    std::vector<Leg> Legs;
};

Options ReadOptions(int count, char** arguments) {
    ScreenOptions given = ScreenOptions::Read(count, arguments);
    const std::string only = given.TakeOther("--only").value_or("");
    const std::optional<std::string> legName = given.TakeOther("--leg");
    Options options;
    for (const auto& [language, locale] : ServiceLanguage::Languages)
        for (const View& view :
             {View{1280, 800, 0, language}, {1024, 768, 0, language}, {960, 640, 240, language}})
            if (view.Name().find(only) != std::string::npos)
                options.Views.push_back(view);
    for (const Leg& leg : GetTour())
        if (leg.Name == legName.value_or(leg.Name))
            options.Legs.push_back(leg);
    if (given.Others.size() != 1 || options.Views.empty() || options.Legs.empty())
        throw std::runtime_error(Usage);
    if (given.Others[0] == "--check")
        return options;
    if (given.Others[0].starts_with('-'))
        throw std::runtime_error(Usage);
    options.Folder = given.Others[0];
    return options;
}

// The tour in one size and language.
class Round {
  public:
    Round(const Options& options, View view) : _options(options), _view(std::move(view)) {}

    bool Make() {
        for (const Leg& leg : _options.Legs)
            Walk(leg);
        if (_options.Legs.size() == GetTour().size() && !_hasGoneAstray)
            for (const std::string& screen : GetAllScreens())
                if (!_screensSeen.contains(screen))
                    Report("the tour", "has no stop at a " + screen);
        std::cout << fmt::format("{}: {} stops, {} faults\n", _view.Name(), _stopsSeen.size(), _faultCount)
                  << std::flush;
        return _faultCount == 0;
    }

  private:
    void Walk(const Leg& leg) {
        LocalGameTest game;
        Inspection inspection(game);
        Window window("", {_view.Width, _view.Height, _view.Dpi, true}, game.ThisDevice);
        game.ShownOn = &window.Screen();
        game.ThisDevice.SystemLanguage = _view.Language;
        game.ShowsTutorials = leg.Trial.ShowsTutorials.value_or(false);
        game.Streak = leg.Trial.Streak;
        game.Launch(leg.Trial);
        Scene& scene = game.Game->Stage();

        std::string lastStop = "the start of " + leg.Name;
        const auto onStop = [&](const Stop& stop) {
            lastStop = stop.Name;
            if (!_stopsSeen.insert(stop.Name).second)
                return;
            if (!_options.Folder.empty())
                window.TakeShot(scene, _options.Folder / _view.Name() / (stop.Name + ".png"));
            _screensSeen.merge(GetShownScreens(scene));
            for (const std::string& fault : inspection.FindFaults(stop.IsCovered))
                Report(stop.Name, fault);
        };
        try {
            Visitor visitor(scene, [&] { game.Step(); }, onStop);
            leg.Walk(visitor);
        } catch (const std::exception& error) {
            Report("after " + lastStop, error.what());
            _hasGoneAstray = true;
        }
        for (const std::string& complaint : inspection.TakeComplaints())
            Report("after " + lastStop, complaint);
        game.Game.reset();  // must end before its window
    }

    void Report(const std::string& where, const std::string& fault) {
        ++_faultCount;
        std::cout << fmt::format("{}, {}: {}\n", _view.Name(), where, fault) << std::flush;
    }

    const Options& _options;
    View _view;
    std::set<std::string> _stopsSeen, _screensSeen;
    int _faultCount = 0;
    bool _hasGoneAstray = false;
};

// Runs the rounds side by side, each in its own process, since a process can run only one game at a time.
bool MakeRounds(const Options& options) {
    bool isSound = true;
    unsigned running = 0;
    const auto waitForOne = [&] {
        int status = 0;
        isSound &= wait(&status) > 0 && status == 0;
        if (WIFSIGNALED(status))
            std::cout << "A round has crashed" << std::endl;
        --running;
    };
    for (const View& view : options.Views) {
        if (running > std::thread::hardware_concurrency())
            waitForOne();
        if (!options.Folder.empty())
            std::filesystem::create_directories(options.Folder / view.Name());
        if (fork() == 0)
            std::exit(Round(options, view).Make() ? 0 : 1);
        ++running;
    }
    while (running > 0)
        waitForOne();
    return isSound;
}

// Writes a row for each stop.
void WriteIndex(const Options& options) {
    std::string page = "<!doctype html><title>Every screen</title><body style='white-space: nowrap'>\n";
    for (const std::filesystem::path& picture : ListFiles(options.Folder / options.Views[0].Name())) {
        page += fmt::format("<h3>{}</h3>\n", picture.stem().string());
        for (const View& view : options.Views)
            page += fmt::format("<a href='{0}/{1}'><img src='{0}/{1}' height=320 loading=lazy></a>\n",
                                view.Name(), picture.filename().string());
    }
    WriteFile(options.Folder / "index.html", page);
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    try {
        const bingo::Options options = bingo::ReadOptions(count, arguments);
        const bool isSound = bingo::MakeRounds(options);
        if (!options.Folder.empty())
            bingo::WriteIndex(options);
        return isSound ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
