#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Takes all touches on its area as long as anyone asks for it.
class PopupBlocker : public Widget {
  public:
    void SetBlocking(bool isBlocking);  // counts: each true needs its false
    bool IsBlocking() const { return _count > 0; }
    void Clear();  // whoever asked

    bool AnswersTouches() const override { return false; }

  private:
    int _count = 0;
};

// Keeps the player's touches out of the whole game while it lives: a screen moves, a flow waits.
//
//     InteractionBlock block;
//     co_await RequestCollect(giftId);
class InteractionBlock {
  public:
    InteractionBlock();
    ~InteractionBlock();
    InteractionBlock(const InteractionBlock&) = delete;
};

}  // namespace bingo
