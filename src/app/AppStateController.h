#pragma once
#include <string>

namespace bingo {

// The application states: where the player is.
struct AppStateName {
    static constexpr auto Map = "Map";
    static constexpr auto EventMap = "EventMap";
    static constexpr auto LevelSelect = "LevelSelect";  // the popup before a story match
    static constexpr auto GamePlay = "GamePlay";
    static constexpr auto Results = "Results";
};

// The current application state. Each change sends OnAppStateChanged.
struct AppStateController {
    static inline std::string CurrentAppState;
    static inline std::string PreviousAppState;

    static void EnterAppState(std::string appState);
    static void RevertToPreviousState();  // a second call undoes the first
    static bool IsCurrentState(std::string_view state) { return !state.empty() && state == CurrentAppState; }
};

}  // namespace bingo
