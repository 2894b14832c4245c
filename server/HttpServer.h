#pragma once
#include "server/Services.h"

namespace bingo {

// Takes the requests of this machine as long as the process lives, and prints where. Port 0 is any that is
// free. Throws when the port is taken.
void RunHttpServer(Services& services, int port);

}  // namespace bingo
