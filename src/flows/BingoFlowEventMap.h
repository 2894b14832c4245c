#pragma once
#include <memory>

#include "foundation/Routine.h"

namespace bingo {

// From the story's map to that of the current event, and to its rules or its next room.
class BingoFlowCampaignMapToEventMap {
  public:
    // "TransitioningToEvent" is true from this moment, not only from the first step, until the map is in
    // sight or he has been told that it can't be had. Without a current event, or when he is on his way
    // already, the flow does nothing.
    BingoFlowCampaignMapToEventMap();
    Routine<> Do();

  private:
    struct Transition;
    std::shared_ptr<Transition> _transition;
};

struct BingoFlowEventMapToCampaignMap {
    Routine<> Do();
};

// After the match of an event: onto its map, through what he has won, and to the next room or the story.
struct BingoFlowEventGameplayToMap {
    std::int64_t EventId = 0;  // else the one that he has played last on this device
    Routine<> Do();
};

}  // namespace bingo
