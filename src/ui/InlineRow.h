#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Keeps its active children side by side and centred as their texts change, like an icon and its number.
class InlineRow : public Component {
  public:
    float Gap = 0;
    float MaxWidth = 0;  // scales down to fit; 0 means no limit, and leaves Scale alone

    void Reposition();
    void OnLateFrame() override { Reposition(); }
};

}  // namespace bingo
