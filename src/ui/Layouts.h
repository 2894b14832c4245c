#pragma once
#include "platform/widgets/Layout.h"

namespace bingo {

// A corner from which the guide speaks, with a container for her and one for her text.
class OnboardingLayout : public Component {
  public:
    Pivot LayoutType = Pivot::BottomLeft;
    Ref<SceneObject> PippetContainer, TextContainer;

    // Moves the given objects into the containers, and the button to the opposite corner.
    void SetLayout(SceneObject* pippet, SceneObject* text, SideAnchor& nextButton) const;
};

// Lays out one row of items, or two side by side, each on a background that grows with it. In a pair, each
// background has its pivot on the side where the two meet.
struct ItemLayoutHelper {
    Ref<Grid> LeftGrid, RightGrid;
    Ref<Sprite> LeftBackground, RightBackground;
    Ref<SceneObject> LeftItems, RightItems;  // each side as a whole
    Ref<SceneObject> Separator;              // optional

    // If hasBothSides is false, lays out only the left side, centred on LeftItems.
    void DoLayout(bool hasBothSides, int leftItemCount, int rightItemCount, int minItemBackgroundWidth,
                  int itemBackgroundBuffer, int separatorWidth = 0) const;
};

}  // namespace bingo
