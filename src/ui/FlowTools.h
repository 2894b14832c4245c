#pragma once
#include "app/BingoService.h"
#include "foundation/RoutineRunner.h"
#include "ui/UIScreen.h"

namespace bingo {

class PopupFader;

// Darkens the screen, so that one scene can take the place of another. When a step throws, the light comes
// back by itself.
//
//     Darkness darkness;
//     co_await darkness.FadeOut();
//     BingoSceneTools::ShowScene("Gameplay");
//     co_await darkness.FadeIn();
class Darkness {
  public:
    Darkness() = default;
    ~Darkness();
    Darkness(const Darkness&) = delete;

    Routine<> FadeOut();
    Routine<> FadeIn();

  private:
    Ref<PopupFader> _fader;  // while it is dark
};

// What flows have in common.
namespace BingoFlowTools {

// For what nobody has foreseen: it is reported, and the player is told. Unless he stays where he is, the
// screens that the flow would have closed are closed. A game that can't even tell him ends.
enum class WayOn { Stay, GoHome, Quit };
void LogAndShowException(const std::exception& error, WayOn wayOn = WayOn::Stay);

// Begins a flow that nobody waits for: Start(BingoFlowGameplayEnd(config)). When something goes wrong in it,
// the player is told, and begins again at home. One that may run over a match lets him stay.
void StartRoutine(RoutineRunner::Flow flow, WayOn wayOn = WayOn::GoHome);
template <class Flow>
void Start(Flow flow) {
    StartRoutine([flow = std::move(flow)]() mutable { return flow.Do(); });
}

// Those that were begun so take no further step, and their guards go. For when they would go on with what is
// another account's.
void StopAll();

Routine<> WaitWhilePushed(Ref<Popup> popup);  // and no moment longer

// None of these ends while the player is asked whether he wants to leave the game.
Routine<> Wait(double seconds);                                   // of real time
Routine<> WaitBySetting(std::string key, double missingSeconds);  // as the configuration has it
Routine<> WaitForPopup(Ref<Popup> popup);                         // until it is closed, and a moment longer
Routine<> WaitForScreens();                                       // until all are closed
Routine<bool> WaitForBareMap();                                   // false when he has gone into a match

// Errors, messages and questions stay: somebody waits for their answer, or it ends the game.
void CloseScreens();
Routine<> ClearScreens();  // the same, and until those are answered; so keep no InteractionBlock meanwhile

// These load the assets, and tell whether their bundles could be had, whatever has become of others.
Routine<bool> LoadAssets(std::vector<std::string> paths);     // for what the game can do without
Routine<bool> WaitForAssets(std::vector<std::string> paths);  // on false he has been told, and can only quit

}  // namespace BingoFlowTools
}  // namespace bingo
