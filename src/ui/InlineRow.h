#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Keeps its active children side by side, round its own place, like the words of a centred line: an icon and
// its number. It follows them as their texts change.
class InlineRow : public Component {
  public:
    float Gap = 0;
    float MaxWidth = 0;  // it shrinks to stay within; 0: endless, and its scale is left alone

    void Reposition();
    void OnLateFrame() override { Reposition(); }
};

}  // namespace bingo
