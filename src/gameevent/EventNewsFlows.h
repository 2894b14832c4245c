#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Flows that show news about events on the story's map, once events are unlocked. Some of their popups lead
// to the event's map.

// After a login: shows the end of the event played last, unless it has just paid rewards, and all new
// rewards. Then shows either who leads the current event, or an invitation to it.
struct BingoFlowEventLoginToMap {
    Routine<> Do();
};

// After a match of the story: runs ShowEndedEvents, then may show who leads the current event.
struct BingoFlowEventRefreshStatus {
    Routine<> Do();
};
Routine<> ShowEndedEvents();   // shows the end of the event played last, and all new rewards
Routine<> ShowEventRewards();  // shows only the rewards: of expired events, then of the current one

bool HasLeftForEvent();  // whether the player is on the event's map, or on the way there

}  // namespace bingo
