#pragma once
#include "app/Events.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// Shows how many of an item the player owns.
class DisplayInventoryQuantity : public Component {
  public:
    std::int32_t itemID = 0;
    Ref<Label> label;  // by default the label of its object

    void UpdateLabel(bool isImmediate);
    void OnEnabled() override;

  private:
    void HandleOnInventoryUpdated(const OnInventoryUpdated&) { UpdateLabel(true); }
    std::int64_t _lastQuantity = 0;
};

// A label and its item, for a screen that lists several. Unused.
struct TxItemQuantityDisplay {
    Ref<Label> label;
    std::int32_t itemID = 0;
};

}  // namespace bingo
