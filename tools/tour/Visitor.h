#pragma once
#include <functional>
#include <string>

#include "app/BingoService.h"
#include "ui/ScreenManager.h"

namespace bingo {

// A named point of the tour.
struct Stop {
    std::string Name;
    bool IsCovered = false;  // on purpose: a guide, a bubble or a dialog covers its buttons
};

// Walks through a running game, in any language. The owner of the game passes functions that take a step and
// that handle a stop. Functions that wait throw after a minute of game time, and report what is on the
// screen.
class Visitor {
  public:
    Visitor(Scene& scene, std::function<void()> step, std::function<void(const Stop&)> onStop)
        : _scene(scene), _step(std::move(step)), _onStop(std::move(onStop)) {}

    void StopAt(const std::string& name, double afterSeconds = 1.5);  // waits until the screen has slid in
    void StopAtCovered(const std::string& name, double afterSeconds = 1.5);

    void Play(const std::string& taps);  // a script: see main/TapScript.h
    void Tap(const std::string& paths);  // one after the other, each once it can be reached
    bool CanTap(const std::string& path) const;
    void Wait(double seconds);
    void WaitUntil(const std::string& what, const std::function<bool()>& hasCome);

    template <class Screen>
    void WaitFor() {  // until it is on top
        WaitUntil(TypeOf<Screen>().Name, [] { return IsOnTop<Screen>(); });
    }
    template <class Screen>
    void BackTo() {  // closes all others until it is on top
        WaitUntil(TypeOf<Screen>().Name, [] {
            if (!IsOnTop<Screen>())
                BackOut();
            return IsOnTop<Screen>();
        });
    }
    void Back();       // presses the back key
    void BackToMap();  // closes popups until no more open

    void WaitForFirstBall();

  private:
    template <class Screen>
    static bool IsOnTop() {
        const UIScreen* const top = BingoService::Screen->GetTopScreen();
        return dynamic_cast<const Screen*>(top) && !top->IsTransitioning();
    }
    static void BackOut();  // closes the top popup, unless it is moving

    Scene& _scene;
    std::function<void()> _step;
    std::function<void(const Stop&)> _onStop;
};

}  // namespace bingo
