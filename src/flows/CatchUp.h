#pragma once
#include <optional>

#include "app/CallEvents.h"
#include "foundation/Listening.h"
#include "foundation/Routine.h"
#include "platform/scene/Keyboard.h"
#include "player/TicketSet.h"

namespace bingo {

// Synchronises the game with the services after OnRequestFailed or OnOverdueResponse, once the player is idle
// on a map. Overdue requests go first, unless they are still in their retry pause. Then the player's state
// and the events are read again. Unverified receipts are sent again too, the reward of an unpaid advert is
// fetched, and a store that failed to open is opened.
//
// The same happens when the player returns to this device, perhaps after playing on another one. The player's
// state is then requested at once, on any screen, so that the next tap already uses it. Otherwise this class
// sends no requests.
class CatchUp {
  public:
    CatchUp();

  private:
    void ScheduleRound(const OnRequestFailed&);
    void HandleOverdueResponse(const OnOverdueResponse&);
    void OnTick(const double& seconds);
    bool CanBeginRound() const;
    void BeginRound();
    Routine<> RunRound(Ticket reading);

    void HandleInput();
    void HandleKey(const Key&) { HandleInput(); }
    void HandleFocus(const bool& hasFocus);
    void SyncAtOnce();

    std::optional<double> _secondsLeft;  // until the next round of synchronising; absent if none is due
    std::weak_ptr<bool> _round;          // expired unless a round is running
    double _lastPresentAt = 0;           // the player's last sign of presence, in real time
    bool _hasFocus = true;               // without it, the mouse may just pass over the game
    Listening _listening;
};

}  // namespace bingo
