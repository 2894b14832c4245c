#pragma once
#include "foundation/Routine.h"

namespace bingo {

// What has happened in the events, told on the story's map to a player who has unlocked them. Some of these
// popups can send him to the event's map.

// After a login: what has ended and was paid while he was away, and an invitation to the current event.
struct BingoFlowEventLoginToMap {
    Routine<> Do();
};

// After a match of the story: the same as below, and who has taken his lead.
struct BingoFlowEventRefreshStatus {
    Routine<> Do();
};
Routine<> TellOfEndedEvents();  // that his event has ended, and what he was paid

bool HasLeftForEvent();  // he is on his way to its map, or there already

}  // namespace bingo
