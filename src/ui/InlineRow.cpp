#include "ui/InlineRow.h"

namespace bingo {

FIELDS(InlineRow, Gap, MaxWidth)

void InlineRow::Reposition() {
    float width = -Gap;
    for (const auto& child : Object().Children()) {
        if (InlineRow* const inner = child->Find<InlineRow>())
            inner->Reposition();
        child->Position.X = 0;
        std::optional<Rect> room;
        AddBounds(*child, child->ToParent(), room);
        if (!room)
            continue;
        child->Position.X = width + Gap - room->X;
        width += Gap + room->Width;
    }
    for (const auto& child : Object().Children())
        child->Position.X -= width / 2;

    if (MaxWidth > 0) {
        const float scale = MaxWidth / std::max(width, MaxWidth);
        Object().Scale = {scale, scale};
    }
}

}  // namespace bingo
