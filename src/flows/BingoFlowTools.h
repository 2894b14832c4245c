#pragma once
#include "app/BingoService.h"
#include "foundation/RoutineRunner.h"
#include "ui/UIScreen.h"

namespace bingo {

class PopupFader;

// Keeps the screen dark as long as it lives, so that one scene can take the place of another:
//
//     {
//         const Darkness darkness;
//         co_await BingoFlowTools::FadeEnd();
//         BingoSceneTools::ShowScene("Gameplay");
//     }
//     co_await BingoFlowTools::FadeEnd();
class Darkness {
  public:
    Darkness();
    ~Darkness();
    Darkness(const Darkness&) = delete;

  private:
    Ref<PopupFader> _fader;
};

// What flows have in common.
namespace BingoFlowTools {

// Begins a flow that nobody waits for: Start(BingoFlowGameplayEnd(config)). When something goes wrong in it,
// the player is told, and begins again at home.
void StartRoutine(RoutineRunner::Flow flow);
template <class Flow>
void Start(Flow flow) {
    StartRoutine([flow = std::move(flow)]() mutable { return flow.Do(); });
}

Routine<> Wait(double seconds);                                   // of real time
Routine<> WaitBySetting(std::string key, double missingSeconds);  // as the configuration has it
Routine<> WaitForPopup(Ref<Popup> popup);                         // until it is closed, and a moment longer
Routine<> FadeEnd();                                              // until the screen is dark, or bright

void SetGameState(const std::string& state);  // an AppState; empty when there is no match
void GetGameStatistics();  // of the match that ended: tells when no daub was missed or wrong

}  // namespace BingoFlowTools
}  // namespace bingo
