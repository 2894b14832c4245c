#pragma once

namespace bingo {

// The player may have something else than the game shows: a call to the services has failed, for whatever
// reason, or one that had failed has arrived after all. On the bus, where there is one.
struct OnOutOfStep {};

}  // namespace bingo
