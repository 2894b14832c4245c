#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Takes all touches on its area while at least one caller blocks it.
class PopupBlocker : public Widget {
  public:
    void SetBlocking(bool isBlocking);  // counted: each true needs its false
    bool IsBlocking() const { return _count > 0; }
    void Clear();  // unblocks it for all callers
    int ClearCount() const { return _clearCount; }

    bool ReactsToTouches() const override { return false; }

  private:
    int _count = 0;
    int _clearCount = 0;
};

// Blocks all touches in the game while it lives, such as during a transition or a request. An unexpected
// error ends all blocks.
//
//     InteractionBlock block;
//     co_await BingoFlowTools::Wait(1);
class InteractionBlock {
  public:
    InteractionBlock();
    ~InteractionBlock();
    InteractionBlock(const InteractionBlock&) = delete;

  private:
    int _clearCount = 0;  // of the blocker, when this block began
};

}  // namespace bingo
