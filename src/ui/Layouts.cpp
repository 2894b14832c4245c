#include "ui/Layouts.h"

#include <algorithm>
#include <cmath>

#include "app/scene/SceneObjectTools.h"

namespace bingo {

FIELDS(OnboardingLayout, LayoutType, PippetContainer, TextContainer)

void OnboardingLayout::SetLayout(SceneObject* pippet, SceneObject* text, SideAnchor& nextButton) const {
    if (pippet)
        SceneObjectTools::SetObject(*PippetContainer, *pippet, pippet->IsSelfActive());
    if (text)
        SceneObjectTools::SetObject(*TextContainer, *text, text->IsSelfActive());

    struct Corner {
        Pivot Guide, Button;
        float Inwards;
    };
    static constexpr Corner Corners[] = {
        {Pivot::BottomLeft, Pivot::TopRight, -0.1f},
        {Pivot::TopLeft, Pivot::BottomRight, -0.1f},
        {Pivot::TopRight, Pivot::BottomLeft, 0.1f},
        {Pivot::BottomRight, Pivot::TopLeft, 0.1f},
    };
    const auto* const corner = std::ranges::find(Corners, LayoutType, &Corner::Guide);
    if (corner == std::end(Corners))
        return;
    nextButton.Side = corner->Button;
    nextButton.Share.X = corner->Inwards;
    nextButton.Apply();
}

void ItemLayoutHelper::DoLayout(bool hasBothSides, int leftItemCount, int rightItemCount,
                                int minItemBackgroundWidth, int itemBackgroundBuffer,
                                int separatorWidth) const {
    const auto buffer = float(itemBackgroundBuffer);
    const auto widthFor = [&](const Grid& grid, int count) {
        return std::trunc(std::max(float(minItemBackgroundWidth), buffer + float(count) * grid.Cell.X));
    };

    const float left = LeftBackground->Size.X = widthFor(*LeftGrid, leftItemCount);
    const float leftRow = float(leftItemCount - 1) * LeftGrid->Cell.X;
    LeftGrid->Object().Position.X = -(leftRow + (hasBothSides ? left : 0)) / 2;
    LeftGrid->Reposition();
    if (!hasBothSides)
        return;

    const float right = RightBackground->Size.X = widthFor(*RightGrid, rightItemCount);
    RightGrid->Object().Position.X = (rightItemCount == 1 ? right : buffer + RightGrid->Cell.X) / 2;
    RightGrid->Reposition();

    const float seam = (left - right) / 2;
    LeftItems->Position.X = seam - float(separatorWidth) / 2;
    RightItems->Position.X = seam + float(separatorWidth) / 2;
    if (Separator)
        Separator->Position.X = seam;
}

}  // namespace bingo
