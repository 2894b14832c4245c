#include "map/options/PopupCredits.h"

#include <cmath>

namespace bingo {

FIELDS(PopupCredits, BASE(Popup), Label, Scroll, Move)

void PopupCredits::OnFixedStep() {
    const bool hasMore = Scroll->ContentBounds().Y < Scroll->Bounds().Y;
    if (hasMore && !Scroll->IsDragging() && std::abs(Scroll->Momentum.Y) <= 0.01F)
        Scroll->MoveBy(Move);
}

}  // namespace bingo
