#pragma once
#include <optional>

#include "app/CallEvents.h"
#include "foundation/Listening.h"
#include "foundation/Routine.h"
#include "platform/scene/Keyboard.h"
#include "player/TicketSet.h"

namespace bingo {

// After OnOutOfStep, and once the player is at rest on a map, the game reads anew what he has and which
// events there are, behind the calls that were kept. It also sends receipts again that didn't get through,
// and opens a store that is shut.
//
// It does the same when he comes back to this device, since he may have played on another one. Then it reads
// at once what he has, wherever he is, so that his next tap is judged by it. An idle game asks nothing.
class CatchUp {
  public:
    CatchUp();

  private:
    void Begin(const OnOutOfStep&);
    void HearLate(const OnLateAnswer&);
    void OnTick(const double& seconds);
    bool CanAskAgain() const;
    void AskAgain();
    Routine<> MakeUp(Ticket reading);

    void HearPlayer();
    void HearKey(const Key&) { HearPlayer(); }
    void HearFocus(const bool& hasFocus);
    void ReadAtOnce();

    std::optional<double> _secondsLeft;  // of the pause, in which more may fail
    std::weak_ptr<bool> _round;          // that is still asking
    double _heardAt = 0;                 // when he last gave a sign of himself, in real time
    bool _hasFocus = true;               // without it, a mouse may just pass over the game
    Listening _listening;
};

}  // namespace bingo
