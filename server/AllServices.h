#pragma once
#include "server/Services.h"

namespace bingo {

// What answers the game, a file each.
void AddHealthCheck(Services& services);

inline void AddAllServices(Services& services) {
    AddHealthCheck(services);
}

}  // namespace bingo
