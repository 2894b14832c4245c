#pragma once
#include "app/AppStateController.h"
#include "ui/FlowTools.h"

namespace bingo {
struct BnMatchReportResponse;
}

// Helpers for the flows of this folder. ui/FlowTools.h has the waits that all features use.
namespace bingo::BingoFlowTools {

// Both return false if the map can't be loaded, after an error that only lets the player quit.
Routine<bool> LoadMap();  // without showing it
Routine<bool> ShowMap();  // fades to it from any scene

// Switches to the story's or an event's map. Call this while the screen is dark.
void EnterMap(const std::string& sceneName, const std::string& appState);

// Held by flows that show one popup after another on the map. The map isn't idle until they end.
struct Arrival {
    Arrival() { ++Count; }
    ~Arrival() { --Count; }
    Arrival(const Arrival&) = delete;
    static inline int Count = 0;
};
bool IsAtRestOn(std::string_view appState);  // whether that map is idle: no popups, and it accepts touches

// Announces what the match has unlocked. Returns nullptr if there is nothing.
Popup* CheckAccessUnlock(const BnMatchReportResponse& response);

void SetGameState(const std::string& state);  // an AppState, or empty without a match
void GetGameStatistics();                     // reports a finished match without missed or wrong daubs

}  // namespace bingo::BingoFlowTools
