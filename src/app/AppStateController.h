#pragma once
#include <string>

namespace bingo {

// Where the player is: "Map", "EventMap", "LevelSelect", "GamePlay" or "Results". Each change is told as
// OnAppStateChanged.
struct AppStateController {
    static inline std::string CurrentAppState;
    static inline std::string PreviousAppState;

    static void EnterAppState(std::string appState);
    static void RevertToPreviousState();  // twice leads back again
    static bool IsCurrentState(std::string_view state) { return !state.empty() && state == CurrentAppState; }
};

}  // namespace bingo
