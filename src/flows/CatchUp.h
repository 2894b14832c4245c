#pragma once
#include <optional>

#include "app/CallEvents.h"
#include "foundation/Listening.h"
#include "foundation/Routine.h"

namespace bingo {

// After OnOutOfStep, and once the player is at rest on a map, the game reads anew what he has, behind the
// calls that were kept. It also sends receipts again that didn't get through, and opens a store that is shut.
//
// When he comes back to this device, he may have played on another one: what he has is read at once, wherever
// he is, so that his next tap is judged by it. An idle game asks nothing.
class CatchUp {
  public:
    CatchUp();

  private:
    void Begin(const OnOutOfStep&);
    void HearLate(const OnLateAnswer&);
    void OnTick(const double& seconds);
    Routine<> AskAgain();

    void HearPlayer();
    void HearFocus(const bool& hasFocus);
    void ReadAtOnce();

    std::optional<double> _secondsLeft;  // of the pause, in which more may fail
    std::weak_ptr<bool> _round;          // that is still asking
    double _heardAt = 0;                 // when he last touched the game, in real time
    Listening _listening;
};

}  // namespace bingo
