#pragma once
#include "app/CallEvents.h"
#include "foundation/Routine.h"

namespace bingo {

// After a time-out, for twice that long, calls wait a quarter of their time. Else a flow of several calls
// would keep the player before a silent server for minutes.
class Impatience {
  public:
    Impatience();
    ~Impatience();

  private:
    void OnTimeOut(const OnCallTimedOut&);
    Routine<> Hurry();

    bool _isHurrying = false;
};

}  // namespace bingo
