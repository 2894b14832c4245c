#pragma once
#include <map>

#include "tools/monkey/Cage.h"

namespace bingo {

// These check what must hold while the map is idle and the server works. Each throws a Fault.

void CheckItems(Cage& cage);      // game and server agree on items and progress
void CheckPurchases(Cage& cage);  // the server has credited each order that was paid, and no other

// Finds leaks in one run of the game: figures that rise again and again while the map is idle, and never fall
// back.
//
// Pools create their objects one by one, over hours. So objects are counted by name and parent, without the
// pool's own children. Listeners, routines and memory may rise whenever there are more objects than ever.
class Growth {
  public:
    struct Figures {
        std::map<std::string, std::int64_t> Kinds;  // "Grid/Row": the most below one parent
        std::int64_t Objects = 0, Listeners = 0, Routines = 0, Kilobytes = 0;
    };
    static constexpr std::size_t MaxRisesOfKind = 10;
    // Higher, since screens may add listeners when first used.
    static constexpr std::size_t MaxRisesOfSum = 20;
    static constexpr std::int64_t KilobytesOfRise = 256;

    static Figures Measure(Scene& stage);
    void Check(const Figures& figures);

  private:
    void Follow(const std::string& name, std::int64_t figure, std::size_t maxRises, bool mayRise);

    // For each figure, the levels that it rose to and hasn't fallen below since.
    std::map<std::string, std::vector<std::int64_t>> _floors;
    std::int64_t _mostObjects = 0;
};

}  // namespace bingo
