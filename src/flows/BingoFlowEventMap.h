#pragma once
#include <memory>

#include "foundation/Routine.h"

namespace bingo {

// Leads from the story's map to the map of the current event, and opens its rules or its next room.
class BingoFlowCampaignMapToEventMap {
  public:
    // Sets "TransitioningToEvent" in the WorldState at once, so that a second tap does nothing. It stays set
    // until the map or an error is shown. Without a current event, Do does nothing either.
    BingoFlowCampaignMapToEventMap();
    Routine<> Do();

  private:
    struct Transition;
    std::shared_ptr<Transition> _transition;
};

struct BingoFlowEventMapToCampaignMap {
    Routine<> Do();
};

// Leads from the match of an event to its map, and shows the rewards. Then opens the room to play next,
// returns to the story if the event is over, or stays on the map if the finished event can be entered again.
struct BingoFlowEventGameplayToMap {
    std::int64_t EventId = 0;  // 0: the event last played on this device
    Routine<> Do();
};

}  // namespace bingo
