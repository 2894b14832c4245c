#pragma once
#include "ui/PopupBlocker.h"

namespace bingo {

// Exchanges the tokens earned by watching adverts for their reward, and shows it. If that fails, the tokens
// are kept for the next attempt, unless only the response was lost.
struct BingoFlowRedeemToken {
    // Returns whether a reward was shown. The block, if any, is released first.
    Routine<bool> Do(std::shared_ptr<InteractionBlock> block = {});
};

}  // namespace bingo
