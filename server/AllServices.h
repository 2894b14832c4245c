#pragma once
#include "server/Services.h"

namespace bingo {

// What answers the game, a file each.
void AddBnMatch(Services& services);
void AddBnStart(Services& services);
void AddHealthCheck(Services& services);

inline void AddAllServices(Services& services) {
    AddBnMatch(services);
    AddBnStart(services);
    AddHealthCheck(services);
}

}  // namespace bingo
