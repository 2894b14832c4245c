#pragma once

namespace bingo {

// On the bus, where there is one.
struct OnCallTimedOut {};  // any web call
struct OnCallFailed {};    // one to the services, for whatever reason

}  // namespace bingo
