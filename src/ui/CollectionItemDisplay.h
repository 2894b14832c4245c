#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// The tile of a collection item, 120 units wide, with how many the player has: Parts/CollectionItem, or a
// clone of the pool "CollectionItem". It is a Button, which takes touches only for whoever switches that on.
class CollectionItemDisplay : public Component {
  public:
    Ref<Sprite> ImageIcon;
    Ref<Label> Quantity;
    Ref<SceneObject> PanelCount;
    Ref<SceneObject> ImageBackgroundActive, ImageBackgroundInactive, ImageBackgroundCleared;
    bool AlwaysShowQuantity = false;  // else from two on
    std::int64_t ItemDefId = -1;      // -1 while it is cleared

    void Init(std::int64_t collectionItemDefId);
    void Deinit();
    void UpdateQuantity();
    void SetBackground(bool isActive);

    // The icon swells once, as when the item has just come.
    void PlayAnim();
    void ResetAnim(bool isPlaying);
};

}  // namespace bingo
