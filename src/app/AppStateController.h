#pragma once
#include <string>

namespace bingo {

// Where the player is.
struct AppStateName {
    static constexpr auto Map = "Map";
    static constexpr auto EventMap = "EventMap";
    static constexpr auto LevelSelect = "LevelSelect";  // the popup before a match
    static constexpr auto GamePlay = "GamePlay";
    static constexpr auto Results = "Results";
};

// Each change is told as OnAppStateChanged.
struct AppStateController {
    static inline std::string CurrentAppState;
    static inline std::string PreviousAppState;

    static void EnterAppState(std::string appState);
    static void RevertToPreviousState();  // twice leads back again
    static bool IsCurrentState(std::string_view state) { return !state.empty() && state == CurrentAppState; }
};

}  // namespace bingo
