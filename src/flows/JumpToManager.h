#pragma once
#include <deque>
#include <string>
#include <vector>

#include "foundation/Routine.h"
#include "foundation/fields/Values.h"

namespace bingo {

// A queue of links into the game. A link names a place, then its target, separated by "_": "shop_treats",
// "room_room_2". Case doesn't matter. BingoFlowJumpToLocation.cpp lists the places.
class JumpToManager {
  public:
    struct JumpToLink {
        std::string Location;
        std::vector<std::string> Payloads;
    };

    // Adds a link to the queue. A link to an unknown place is dropped.
    void Enqueue(std::string_view jumpTo);
    bool Enqueue(std::string_view jumpTo, std::vector<std::string> payLoads);
    static bool IsValidJumpToLocation(std::string_view location);
    // Moves the link under "jumpto" from the parameters to the queue.
    void HandleLaunchParams(Map<std::string, std::string>& parameters);

    bool HasJumpTo() const { return !_queue.empty(); }
    Routine<> HandleJumpTos();  // follows all links in turn, including new ones
    void CheckJumpTos();        // starts HandleJumpTos in the background
    void Clear() { _queue.clear(); }

  private:
    std::deque<JumpToLink> _queue;
};

}  // namespace bingo
