#pragma once
#include <functional>
#include <string>

#include "app/BingoService.h"
#include "ui/ScreenManager.h"

namespace bingo {

// A place of the tour, at which the game has come to rest.
struct Stop {
    std::string Name;
    bool IsCovered = false;  // on purpose: a guide, a bubble or a dialog keeps the touches from its buttons
};

// Walks through a running game, in any language. Whoever owns that game takes its steps, and hears of each
// stop. What doesn't come within a minute of the game throws, and tells what is on the screen instead.
class Visitor {
  public:
    Visitor(Scene& scene, std::function<void()> step, std::function<void(const Stop&)> onStop)
        : _scene(scene), _step(std::move(step)), _onStop(std::move(onStop)) {}

    void StopAt(const std::string& name, double afterSeconds = 1.5);  // which its entrance takes
    void StopAtCovered(const std::string& name, double afterSeconds = 1.5);

    void Play(const std::string& taps);  // a script: see main/TapScript.h
    void Tap(const std::string& paths);  // one after the other, each as soon as it can be reached
    bool CanTap(const std::string& path) const;
    void Wait(double seconds);
    void WaitUntil(const std::string& what, const std::function<bool()>& hasCome);

    template <class Screen>
    void WaitFor() {  // until it is on top
        WaitUntil(TypeOf<Screen>().Name, [] { return IsOnTop<Screen>(); });
    }
    template <class Screen>
    void BackTo() {  // the same, and he backs out of all other popups
        WaitUntil(TypeOf<Screen>().Name, [] {
            if (!IsOnTop<Screen>())
                BackOut();
            return IsOnTop<Screen>();
        });
    }
    void Back();       // out of the top popup
    void BackToMap();  // out of each popup, until no more come

    void WaitForFirstBall();

  private:
    template <class Screen>
    static bool IsOnTop() {
        const UIScreen* const top = BingoService::Screen->GetTopScreen();
        return dynamic_cast<const Screen*>(top) && !top->IsTransitioning();
    }
    static void BackOut();  // of the top popup, if it is at rest

    Scene& _scene;
    std::function<void()> _step;
    std::function<void(const Stop&)> _onStop;
};

}  // namespace bingo
