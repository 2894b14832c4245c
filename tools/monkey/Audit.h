#pragma once
#include <map>

#include "tools/monkey/Cage.h"

namespace bingo {

// What must hold when he is at rest on the map and the server is sound. Each throws a Fault.

void CheckItems(Cage& cage);      // the game's are the server's, and so is his progress
void CheckPurchases(Cage& cage);  // the server has credited each order that he has paid, and no other

// What one run of the game holds on to while the map is at rest. A leak is a figure that rises again and
// again, and never comes back.
//
// Pools make their objects one by one, which takes hours. So objects are counted by their name and place, and
// not where pools keep theirs; and listeners, routines and memory may rise when there are more objects.
class Growth {
  public:
    struct Figures {
        std::map<std::string, std::int64_t> Kinds;  // "Grid/Row": the most that one parent has
        std::int64_t Objects = 0, Listeners = 0, Routines = 0, Kilobytes = 0;
    };
    static constexpr std::size_t MostRisesOfKind = 10;
    // Many a list begins to listen when it is first dragged.
    static constexpr std::size_t MostRisesOfSum = 20;
    static constexpr std::int64_t KilobytesOfRise = 256;

    static Figures Measure(Scene& stage);
    void Check(const Figures& figures);

  private:
    void Follow(const std::string& name, std::int64_t figure, std::size_t mostRises, bool mayRise);

    std::map<std::string, std::vector<std::int64_t>> _floors;  // each above the last, and not left since
    std::int64_t _mostObjects = 0;
};

}  // namespace bingo
