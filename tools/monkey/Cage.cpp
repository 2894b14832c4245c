#include "tools/monkey/Cage.h"

#include "main/Look.h"
#include "platform/widgets/Controls.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

// A shade or a plate takes touches only to keep them from what lies behind it.
bool DoesSomething(const SceneObject* object) {
    return object->Components().size() > 1 || object->Find<Button>();
}

}  // namespace

Cage::Cage(int seed, Diary diary) : Chance(seed), _diary(std::move(diary)) {
    _listenerBefore = SetLogListener([this](const LogMessage& message) { Hear(message); });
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

void Cage::Wait(double seconds) {
    const double end = Now() + seconds;
    do {
        if (Stage().HasQuit())
            return;
        if (BeforeStep)
            BeforeStep();
        Step();
        Watch();
    } while (Now() < end);
}

std::vector<SceneObject*> Cage::LookOut() {
    std::vector<SceneObject*> tappable = FindAllTappable(Stage());
    if (std::ranges::any_of(tappable, DoesSomething))
        _lastTappable = Now();
    return tappable;
}

void Cage::Hear(const LogMessage& message) {
    _listenerBefore(message);
    if (message.Type == LogType::Log)
        return;
    Note("  log: " + message.Text.substr(0, 200));
    const bool isExcused = message.Type == LogType::Warning || AreExceptionsExcused ||
                           (message.Type == LogType::Error && Now() < ErrorsExcusedUntil);
    if (!isExcused && !_complaint)
        _complaint = message.Text + "\n" + message.StackTrace;
}

void Cage::Watch() {
    if (_complaint)
        throw Fault{"the log says: " + *_complaint};
    if (Now() - _lastTappable > StuckSeconds - 1)
        LookOut();
    if (Now() - _lastTappable > StuckSeconds)
        throw Fault{"for a minute there has been nothing to tap"};
    if (const UIScreen* const top = BingoService::Screen->GetTopScreen())
        ScreensSeen.insert(top->ClassName());

    // Often enough to run the code that draws each screen; in every step it would take most of the time.
    if (Time.Steps() % 64 == 0)
        Draw(Stage());
    Screen.Log.clear();
    Logged.Texts.clear();
    Outside.Opened.clear();
}

}  // namespace bingo
