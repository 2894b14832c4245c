#pragma once
#include "ui/FlowTools.h"

// What the flows of this folder have in common, beside the waits that all features use.
namespace bingo::BingoFlowTools {

void SetGameState(const std::string& state);  // an AppState; empty when there is no match
void GetGameStatistics();  // of the match that ended: tells when no daub was missed or wrong

}  // namespace bingo::BingoFlowTools
