#include "tools/tour/Visitor.h"

#include "main/LocalGameTest.h"
#include "main/Look.h"
#include "main/TapScript.h"

namespace bingo {

constexpr double TimeoutSeconds = 60;

void Visitor::StopAt(const std::string& name, double afterSeconds) {
    Wait(afterSeconds);
    _onStop({name});
}

void Visitor::StopAtCovered(const std::string& name, double afterSeconds) {
    Wait(afterSeconds);
    _onStop({name, true});
}

void Visitor::Play(const std::string& taps) {
    TapScript script("taps", taps);
    script.TimeoutSeconds = TimeoutSeconds;
    for (; !script.IsOver(); _step())
        script.Step(_scene);
    script.Finish(_scene);
    if (script.HasFailed())
        throw std::runtime_error(script.Failure());
}

void Visitor::Tap(const std::string& paths) {
    for (const std::string_view path : Split(paths, ' '))
        Play(fmt::format("wait {0}\nwait 0.5\nwait {0}\ntap {0}", path));  // it may still be moving
}

bool Visitor::CanTap(const std::string& path) const {
    return FindTapPlace(_scene, path).has_value();
}

void Visitor::Wait(double seconds) {
    for (const double end = _scene.Time.FixedTime() + seconds; _scene.Time.FixedTime() < end;)
        _step();
}

void Visitor::WaitUntil(const std::string& what, const std::function<bool()>& hasCome) {
    for (const double end = _scene.Time.FixedTime() + TimeoutSeconds; !hasCome(); _step())
        if (_scene.Time.FixedTime() >= end)
            throw std::runtime_error(what + " never came; " + Look(_scene));
}

void Visitor::BackOut() {
    LocalGameTest::BackOut();
}

void Visitor::Back() {
    Play("back\nwait 0.5");
}

void Visitor::BackToMap() {
    int quietSteps = 0;
    WaitUntil("The map", [&] {
        BackOut();
        const bool isQuiet = LocalGameTest::IsMapInSight() && BingoService::Screen->ScreenCount() == 0;
        quietSteps = isQuiet ? quietSteps + 1 : 0;
        return quietSteps > Clock::StepsPerSecond;  // most popups follow each other sooner
    });
}

void Visitor::WaitForFirstBall() {
    WaitUntil("The first ball", LocalGameTest::IsBallCalled);
}

}  // namespace bingo
