#pragma once
#include "app/Events.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// Keeps a label at how many of an item the player holds.
class DisplayInventoryQuantity : public Component {
  public:
    std::int32_t itemID = 0;
    Ref<Label> label;  // none: that of its own object

    void UpdateLabel(bool isImmediate);
    void OnEnabled() override;

  private:
    void HandleOnInventoryUpdated(const OnInventoryUpdated&) { UpdateLabel(true); }
    std::int64_t _lastQuantity = 0;
};

// A label and its item, for a screen that lists several.
struct TxItemQuantityDisplay {
    Ref<Label> label;
    std::int32_t itemID = 0;
};

}  // namespace bingo
