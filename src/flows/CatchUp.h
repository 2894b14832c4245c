#pragma once
#include <optional>

#include "app/CallEvents.h"

namespace bingo {

// A call that has failed may have been carried out all the same, and a receipt that didn't get through is
// still to be credited. So, once the player is at rest on a map, the game asks what he has, opens a store
// that is shut and sends such receipts again, until that succeeds.
class CatchUp {
  public:
    CatchUp();
    ~CatchUp();

  private:
    void OnFailure(const OnCallFailed&);
    void OnTick(const double& seconds);

    std::optional<double> _secondsLeft;  // of the pause after the last failure
};

}  // namespace bingo
