#pragma once

namespace bingo {

struct OnCallFailed {};  // one to the services, for whatever reason. On the bus, where there is one

}  // namespace bingo
