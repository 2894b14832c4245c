#pragma once
#include "platform/widgets/Layout.h"

namespace bingo {

// One of the corners from which the guide speaks: a place for her, and one for her words.
class OnboardingLayout : public Component {
  public:
    Pivot LayoutType = Pivot::BottomLeft;
    Ref<SceneObject> PippetContainer, TextContainer;

    // Takes those that are given, and sends the button to the opposite corner.
    void SetLayout(SceneObject* pippet, SceneObject* text, SideAnchor& nextButton) const;
};

// Lays out one row of items, or two side by side, each on a plate that grows with it. Of two, each plate has
// its pivot at the side where they meet.
struct ItemLayoutHelper {
    Ref<Grid> LeftGrid, RightGrid;
    Ref<Sprite> LeftBackground, RightBackground;
    Ref<SceneObject> LeftItems, RightItems;  // each side as a whole
    Ref<SceneObject> Separator;              // if there is one

    // Without both sides the left one alone is in the middle.
    void DoLayout(bool hasBothSides, int leftItemCount, int rightItemCount, int minItemBackgroundWidth,
                  int itemBackgroundBuffer, int separatorWidth = 0) const;
};

}  // namespace bingo
