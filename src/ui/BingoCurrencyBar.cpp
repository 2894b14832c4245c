#include "ui/BingoCurrencyBar.h"

#include "app/BingoService.h"
#include "app/EventBus.h"
#include "online/records/BnCommon.h"
#include "platform/scene/Tweens.h"
#include "player/IBingoInventory.h"

namespace bingo {

FIELDS(BingoCurrencyBar, DiamondsLabel, TreatsLabel)

void BingoCurrencyBar::OnEnabled() {
    Refresh(0);
    BingoService::EventBus->AddListener<OnInventoryUpdated>(
        {this, &BingoCurrencyBar::HandleOnInventoryUpdated});
}

void BingoCurrencyBar::OnDisabled() {
    BingoService::EventBus->RemoveListener<OnInventoryUpdated>(
        {this, &BingoCurrencyBar::HandleOnInventoryUpdated});
}

void BingoCurrencyBar::HandleOnInventoryUpdated(const OnInventoryUpdated&) {
    Refresh(UITweenLabelValue::DurationDefault);
}

void BingoCurrencyBar::Refresh(float seconds) {
    const auto count = [seconds](const Label& label, std::int64_t itemDefId) {
        StartTween<UITweenLabelValue>(label.Object(), seconds,
                                      double(BingoService::Inventory->GetQuantity(itemDefId)));
    };
    count(*DiamondsLabel, BnItemDefId::SOFT_CURRENCY);
    count(*TreatsLabel, BnItemDefId::TREATS);
}

}  // namespace bingo
