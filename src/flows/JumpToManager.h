#pragma once
#include <deque>
#include <string>
#include <vector>

#include "foundation/Routine.h"
#include "foundation/fields/Values.h"

namespace bingo {

// The links that wait to be followed. One names a place and what is wanted there, in any case and with "_"
// between them: "shop_treats", "room_room_2". BingoFlowJumpToLocation.cpp has the places.
class JumpToManager {
  public:
    struct JumpToLink {
        std::string Location;
        std::vector<std::string> Payloads;
    };

    // One to an unknown place is dropped.
    void Enqueue(std::string_view jumpTo);
    bool Enqueue(std::string_view jumpTo, std::vector<std::string> payLoads);
    static bool IsValidJumpToLocation(std::string_view location);
    void HandleLaunchParams(Map<std::string, std::string>& parameters);  // takes "jumpto" out of them

    bool HasJumpTo() const { return !_queue.empty(); }
    Routine<> HandleJumpTos();  // one after another, also those that come meanwhile
    void CheckJumpTos();        // the same, while nobody waits for it
    void Clear() { _queue.clear(); }

  private:
    std::deque<JumpToLink> _queue;
};

}  // namespace bingo
