#pragma once
#include "tools/monkey/Cage.h"

namespace bingo {

// What must hold when he is at rest on the map and the server is sound. Each throws a Fault.

void CheckItems(Cage& cage);      // the game's are the server's
void CheckPurchases(Cage& cage);  // the server has credited each order that he has paid, and no other

// What one run of the game holds on to. It fills its pools and loads its screens as they are needed, so a
// figure may well rise for a time; a leak is one that never stops. Listeners count as memory only.
class Growth {
  public:
    struct Figures {
        std::int64_t Objects = 0, Routines = 0, Kilobytes = 0;
    };
    static constexpr double PeriodSeconds = 20 * 60;
    static constexpr int MostRises = 7;  // of the least that a figure was in a period, one after the other

    static Figures Measure(Scene& stage);
    void Check(const Figures& figures, double now);

  private:
    Figures _least, _leastBefore, _rises;
    std::optional<double> _periodEnd;
};

}  // namespace bingo
