#include "tools/monkey/Cage.h"

#include "main/Look.h"
#include "platform/drawing/Painter.h"
#include "platform/drawing/SoftwareRenderer.h"
#include "platform/widgets/Controls.h"
#include "ui/UIScreen.h"

// Replaces the library's function in this program. Opponents, challenges and ids use std::random_device, but
// a seed has to repeat them too.
static std::mt19937 MachineChance;
std::random_device::result_type std::random_device::_M_getval() {
    return result_type(MachineChance());
}

namespace bingo {
namespace {

// Returns whether a tap can do something: shades and plates only shield what is behind them.
bool DoesSomething(const SceneObject* object) {
    return object->Components().size() > 1 || object->Find<Button>();
}

// Adds all screens shown, including nested ones.
void AddScreens(const SceneObject& object, std::set<std::string>& names) {
    if (!object.IsSelfActive())
        return;
    if (const UIScreen* const screen = object.Find<UIScreen>())
        names.insert(screen->ClassName());
    for (const auto& child : object.Children())
        AddScreens(*child, names);
}

}  // namespace

std::string GetKind(const SceneObject& object) {
    std::string kind = object.Name;
    std::erase_if(kind, [](char letter) { return std::isdigit(static_cast<unsigned char>(letter)); });
    return kind;
}

struct Cage::Display {
    const Pack BuiltIn{BuiltInPack()};
    SoftwareRenderer Renderer{960, 640};
    bingo::Painter Painter{
        Renderer, [this](const std::string& name) { return BuiltIn.Load<TextAsset>("art/" + name); }};
};

Cage::Cage(int seed, Diary diary) : Chance(seed), _diary(std::move(diary)) {
    MachineChance.seed(unsigned(seed));
    _listenerBefore = SetLogListener([this](const LogMessage& message) { OnLog(message); });
}

Cage::~Cage() {
    Game.reset();
    SetLogListener(_listenerBefore);
}

void Cage::Note(const std::string& act) const {
    const int seconds = int(Now());
    _diary(fmt::format("{}:{:02}:{:05.2f} {}", seconds / 3600, seconds / 60 % 60, Now() - seconds / 60 * 60,
                       act));
}

void Cage::Complain(const std::string& fault) {
    if (!ExpectsErrors && !_complaint)
        _complaint = fault;
}

void Cage::UsePixels() {
    _display = std::make_unique<Display>();
    ShownOn = &_display->Painter;
}

void Cage::Resize(int width, int height) {
    Note(fmt::format("the window measures {}x{}", width, height));
    ThisDevice.ScreenWidth = width;
    ThisDevice.ScreenHeight = height;
    Screen.Width = std::max(Canvas::Height * float(width) / float(height), 1067.f);  // like Painter::Size
    if (_display) {
        _display->Renderer.Resize(width, height);
        _display->Painter.FitView();
    }
}

void Cage::Wait(double seconds) {
    const double end = Now() + seconds;
    do {
        if (Stage().HasQuit())
            return;
        Step();
        if (AfterStep)
            AfterStep();
        Watch();
    } while (Now() < end);
}

std::vector<SceneObject*> Cage::FindTappable() {
    std::vector<SceneObject*> tappable = FindAllTappable(Stage());
    if (std::ranges::any_of(tappable, DoesSomething))
        _lastTappable = Now();
    return tappable;
}

void Cage::OnLog(const LogMessage& message) {
    _listenerBefore(message);
    if (message.Type == LogType::Log)
        return;
    Note("  log: " + message.Text.substr(0, 200));
    const bool isExcused =
        message.Type == LogType::Warning || (message.Type == LogType::Error && Now() < ErrorsExcusedUntil);
    if (!isExcused)
        Complain("the log says: " + message.Text + "\n" + message.StackTrace);
}

void Cage::Watch() {
    if (_complaint)
        throw Fault{*_complaint};
    if (Now() - _lastTappable > 2 && Time.Steps() % 15 == 0)
        FindTappable();
    if (Now() - _lastTappable > StuckSeconds)
        throw Fault{fmt::format("there has been nothing to tap for {} seconds", StuckSeconds)};
    const std::clock_t lastStep = std::exchange(_lastStep, std::clock());
    if (_lastStep - lastStep > FrozenSeconds * CLOCKS_PER_SEC)
        throw Fault{fmt::format("the game has frozen for {} seconds", FrozenSeconds)};

    // Draws only now and then, to save time.
    if (Time.Steps() % 64 == 0) {
        if (_display)
            _display->Painter.Begin();
        Draw(Stage());
        if (_display)
            _display->Painter.End();
    }
    if (Time.Steps() % 16 == 0)
        AddScreens(Stage().Root, ScreensSeen);
    Screen.Log.clear();
    Logged.Texts.clear();
    Outside.Opened.clear();
}

}  // namespace bingo
