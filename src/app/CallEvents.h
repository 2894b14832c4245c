#pragma once
#include <string>

namespace bingo {

// Sent after a failed request: the game may show outdated data of the player.
struct OnRequestFailed {};

// The response to an overdue request: see KeptCalls. It may contain news that isn't repeated.
struct OnOverdueResponse {
    std::string Body;
};

}  // namespace bingo
