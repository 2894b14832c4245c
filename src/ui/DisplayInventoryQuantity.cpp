#include "ui/DisplayInventoryQuantity.h"

#include "app/BingoService.h"
#include "app/EventBus.h"
#include "platform/scene/Tweens.h"
#include "player/IBingoInventory.h"

namespace bingo {

FIELDS(DisplayInventoryQuantity, itemID, label)
FIELDS(TxItemQuantityDisplay, label, itemID)

void DisplayInventoryQuantity::UpdateLabel(bool isImmediate) {
    if (!label)
        label = Object().Find<Label>();
    const std::int64_t quantity = BingoService::Inventory->GetQuantity(itemID);
    UITweenLabelValue::Begin(*label, double(quantity), double(std::exchange(_lastQuantity, quantity)),
                             isImmediate ? 0 : UITweenLabelValue::DurationDefault);
}

void DisplayInventoryQuantity::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnInventoryUpdated>(),
             {this, &DisplayInventoryQuantity::HandleOnInventoryUpdated});
    UpdateLabel(true);
}

}  // namespace bingo
