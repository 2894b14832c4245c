#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Flows that show news about events on the story's map, once events are unlocked. Some of their popups lead
// to the event's map.

// After a login: shows the end of the event played last and all new rewards, then who has taken the lead from
// the player or, if nobody has, an invitation to the current event.
struct BingoFlowEventLoginToMap {
    Routine<> Do();
};

// After a match of the story: runs ShowEndedEvents, then shows who has taken the lead from the player.
struct BingoFlowEventRefreshStatus {
    Routine<> Do();
};
Routine<> ShowEndedEvents();  // shows the end of the event played last, and all new rewards

bool HasLeftForEvent();  // whether the player is on the event's map, or on the way there

}  // namespace bingo
