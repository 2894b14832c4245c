#pragma once
#include <string>

namespace bingo {

// The player may have something else than the game shows: a call to the services has failed, for whatever
// reason. On the bus, where there is one.
struct OnOutOfStep {};

// What came of a call that had failed, and whose caller has gone on. It may tell something only once.
struct OnLateAnswer {
    std::string Body;
};

}  // namespace bingo
