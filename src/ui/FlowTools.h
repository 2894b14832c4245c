#pragma once
#include "app/BingoService.h"
#include "foundation/RoutineRunner.h"
#include "ui/UIScreen.h"

namespace bingo {

class PopupFader;

// Darkens the screen while one scene replaces another. Brightens it again by itself if the flow throws.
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
    Ref<PopupFader> _fader;  // set from FadeOut to FadeIn
};

// Helpers for flows.
namespace BingoFlowTools {

// What follows when a flow throws, besides an error for the player. Stay is for flows that may run during a
// match. The others first close all screens as CloseScreens does, even those of the player or of other flows,
// and the error's button calls Navigation::GoHome or quits the game.
enum class AfterError { Stay, GoHome, Quit };

// Logs an unexpected exception and shows an error. Quits the game if the error can't be shown.
void LogAndShowException(const std::exception& error, AfterError afterError = AfterError::Stay);

// Starts a flow without waiting for it: Start(BingoFlowGameplayEnd(config)).
void StartRoutine(RoutineRunner::Flow flow, AfterError afterError = AfterError::GoHome);
template <class Flow>
void Start(Flow flow) {
    StartRoutine([flow = std::move(flow)]() mutable { return flow.Do(); });
}
// Starts a flow that sends requests. Touches are blocked at once, until the flow ends or drops `block`.
void StartBlocking(std::function<Routine<>(std::shared_ptr<InteractionBlock> block)> flow);

// Stops all flows started by Start or StartRoutine at their next step, and destroys their local objects. For
// a switch of accounts: the flows would go on with the data of the previous account.
void StopAll();

Routine<> WaitWhilePushed(Ref<Popup> popup);  // until it is closed; WaitForPopup adds a short pause

// None of these ends while the quit question is open, except WaitForPopup(null), which ends at once.
Routine<> Wait(double seconds);                                    // of real time
Routine<> WaitBySetting(std::string key, double fallbackSeconds);  // a time from the configuration
Routine<> WaitForPopup(Ref<Popup> popup);                          // until it is closed, plus a short pause
Routine<> WaitForScreens();                                        // until all screens are closed
// Waits until all screens are closed and touches aren't blocked, so hold no InteractionBlock meanwhile. Waits
// also while the player is on the way to an event, whose map may fail to load. Returns false if the story map
// isn't shown then.
Routine<bool> WaitForBareMap();

// Closes all screens but errors, messages and questions: their buttons may continue a flow or quit the game.
void CloseScreens();
// Closes screens until the player has answered the rest, which an InteractionBlock would prevent.
Routine<> ClearScreens();

// These load assets, and return false if one of their bundles can't be loaded.
Routine<bool> LoadAssets(std::vector<std::string> paths);     // for optional assets
Routine<bool> WaitForAssets(std::vector<std::string> paths);  // for required ones: a failure ends the game

}  // namespace BingoFlowTools
}  // namespace bingo
