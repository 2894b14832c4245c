#pragma once
#include "foundation/Routine.h"
#include "platform/sdk/AnalyticsSdk.h"

namespace bingo {

// Tells the services of the link under "data" in a notification, and shows what it gives. They give it once.
struct BingoFlowDeepLink {
    TextMap LaunchParameters;

    Routine<> Do() const;
};

}  // namespace bingo
