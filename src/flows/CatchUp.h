#pragma once
#include <optional>

#include "app/CallEvents.h"
#include "foundation/Listening.h"
#include "foundation/Routine.h"

namespace bingo {

// After a call has failed, and once the player is at rest on a map, the game reads anew what he has, behind
// the calls that were kept. It also sends receipts again that didn't get through, and opens a store that is
// shut.
class CatchUp {
  public:
    CatchUp();

  private:
    void Begin(const OnOutOfStep&);
    void HearLate(const OnLateAnswer&);
    void OnTick(const double& seconds);
    Routine<> AskAgain();

    std::optional<double> _secondsLeft;  // of the pause, in which more may fail
    std::weak_ptr<bool> _round;          // that is still asking
    Listening _listening;
};

}  // namespace bingo
