#pragma once
#include "foundation/Routine.h"

namespace bingo {

// From the services, which are there but have done nothing yet, to the first screen.
struct BingoFlowApplicationInit {
    Routine<> Do();
};

}  // namespace bingo
