#pragma once
#include "app/AppStateController.h"
#include "ui/FlowTools.h"

namespace bingo {
struct BnMatchReportResponse;
}

// What the flows of this folder have in common, beside the waits that all features use.
namespace bingo::BingoFlowTools {

// Both are false when the map can't be had: the player has been told, and can only quit.
Routine<bool> LoadMap();  // it stays hidden
Routine<bool> ShowMap();  // in place of whatever is there, through darkness

// What both maps, the story's and an event's, do in that darkness.
void EnterMap(const std::string& sceneName, const std::string& appState);

// Held by the flows that show one thing after the other on the map. It is not at rest until they end.
struct Arrival {
    Arrival() { ++Count; }
    ~Arrival() { --Count; }
    Arrival(const Arrival&) = delete;
    static inline int Count = 0;
};
bool IsAtRestOn(std::string_view appState);  // of a map: nothing lies over it, and it takes touches

// Announces what the match has opened, if any.
Popup* CheckAccessUnlock(const BnMatchReportResponse& response);

void SetGameState(const std::string& state);  // an AppState; empty when there is no match
void GetGameStatistics();  // of the match that ended: tells when no daub was missed or wrong

}  // namespace bingo::BingoFlowTools
