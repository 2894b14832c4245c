#pragma once
#include "foundation/Routine.h"
#include "platform/sdk/AnalyticsSdk.h"

namespace bingo {

// Redeems the link under "data" in a notification, and shows its reward. The services grant it only once.
struct BingoFlowDeepLink {
    TextMap LaunchParameters;

    Routine<> Do() const;
};

}  // namespace bingo
