#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// The tile of a collection item with its quantity, 120 units wide: Parts/CollectionItem, or a clone of the
// pool "CollectionItem". It is a Button, but takes touches only if IsTouchable is set.
class CollectionItemDisplay : public Component {
  public:
    Ref<Sprite> ImageIcon;
    Ref<Label> Quantity;
    Ref<SceneObject> PanelCount;
    Ref<SceneObject> ImageBackgroundActive, ImageBackgroundInactive, ImageBackgroundCleared;
    bool AlwaysShowQuantity = false;  // if false, hides a quantity below 2
    std::int64_t ItemDefId = -1;      // -1 while it is cleared

    void Init(std::int64_t collectionItemDefId);
    void Deinit();
    void UpdateQuantity();
    void SetBackground(bool isActive);

    // Swells the icon once, such as for a new item.
    void PlayAnim();
    void ResetAnim(bool isPlaying);
};

}  // namespace bingo
