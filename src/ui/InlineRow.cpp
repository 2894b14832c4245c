#include "ui/InlineRow.h"

namespace bingo {

FIELDS(InlineRow, Gap, MaxWidth)

void InlineRow::Reposition() {
    float width = -Gap;
    for (const auto& child : Object().Children()) {
        if (InlineRow* const inner = child->Find<InlineRow>())
            inner->Reposition();
        child->Position.X = 0;
        std::optional<Rect> bounds;
        AddBounds(*child, child->ToParent(), bounds);
        if (!bounds)
            continue;
        child->Position.X = width + Gap - bounds->X;
        width += Gap + bounds->Width;
    }
    for (const auto& child : Object().Children())
        child->Position.X -= width / 2;

    if (MaxWidth > 0) {
        const float scale = MaxWidth / std::max(width, MaxWidth);
        Object().Scale = {scale, scale};
    }
}

}  // namespace bingo
