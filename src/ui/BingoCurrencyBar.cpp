#include "ui/BingoCurrencyBar.h"

#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/assets/SceneObjectPool.h"
#include "online/records/BnCommon.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(BingoCurrencyBar, diamondStoreButton, treatsStoreButton, diamondStoreIcon, treatsStoreIcon,
       DiamondsLabel, TreatsLabel, PanelVfx, CALL(OnButtonOpenStoreDiamonds), CALL(OnButtonOpenStoreTreats))

void BingoCurrencyBar::Refresh(bool isImmediate) {
    const IBingoInventory& shown = _isUsingCached ? _cachedInventory : *BingoService::Inventory;
    const auto count = [&](const Label& label, std::int64_t itemDefId) {
        StartTween<UITweenLabelValue>(label.Object(), isImmediate ? 0 : UITweenLabelValue::DurationDefault,
                                      double(shown.GetQuantity(itemDefId)));
    };
    count(*DiamondsLabel, BnItemDefId::SOFT_CURRENCY);
    count(*TreatsLabel, BnItemDefId::TREATS);
}

void BingoCurrencyBar::SetButtonInteraction(bool isEnabled, StoreGroup storeGroup) {
    if (storeGroup != StoreGroup::Treats)
        diamondStoreButton->IsClickable = isEnabled;
    if (storeGroup != StoreGroup::Diamonds)
        treatsStoreButton->IsClickable = isEnabled;
}

void BingoCurrencyBar::OnButtonOpenStoreDiamonds() {
    BingoService::Navigation->OpenStore(StoreGroup::Diamonds, false);
}

void BingoCurrencyBar::OnButtonOpenStoreTreats() {
    BingoService::Navigation->OpenStore(StoreGroup::Treats, false);
}

void BingoCurrencyBar::PlayCollectVfx(std::int64_t itemDefId) {
    if (itemDefId != BnItemDefId::SOFT_CURRENCY && itemDefId != BnItemDefId::TREATS)
        return;
    SceneObject& icon = itemDefId == BnItemDefId::TREATS ? *treatsStoreIcon : *diamondStoreIcon;
    BingoService::Pool->SetObject("VFX_currencybar_collect", icon);
    icon.Scale = {1.3f, 1.3f};
    StartTween<TweenScale>(icon, 0.35f, {1, 1}, Easing::Overshoot);
}

void BingoCurrencyBar::SetIsUsingCached(bool isUsingCached) {
    _isUsingCached = isUsingCached;
    _cachedInventory.Reset();
    if (isUsingCached)
        for (const std::int64_t itemDefId : {BnItemDefId::SOFT_CURRENCY, BnItemDefId::TREATS})
            _cachedInventory.SetQuantity(itemDefId, BingoService::Inventory->GetQuantity(itemDefId));
    Refresh(isUsingCached);
}

void BingoCurrencyBar::AddQuantity(std::int64_t itemDefId, std::int64_t quantity, bool isImmediate) {
    SetQuantity(itemDefId, GetQuantityCached(itemDefId) + quantity, isImmediate);
}

void BingoCurrencyBar::SetQuantity(std::int64_t itemDefId, std::int64_t quantity, bool isImmediate) {
    if (!_isUsingCached)
        return;
    _cachedInventory.SetQuantity(itemDefId, quantity);
    Refresh(isImmediate);
}

std::int64_t BingoCurrencyBar::GetQuantityCached(std::int64_t itemDefId) const {
    return _cachedInventory.GetQuantity(itemDefId);
}

void BingoCurrencyBar::OnEnabled() {
    Refresh(true);
    ListenTo(BingoService::EventBus->Of<OnInventoryUpdated>(),
             {this, &BingoCurrencyBar::HandleOnInventoryUpdated});
}

// Cancels the scale and fading of an animated popup, so that its bar hides the map's bar.
void BingoCurrencyBar::OnLateFrame() {
    float scale = 1, alpha = 1;
    for (const SceneObject* above = Object().Parent(); above && !above->Find<UiRoot>();
         above = above->Parent()) {
        scale *= above->Scale.X;
        alpha *= above->Alpha;
    }
    if (scale > 0)
        Object().Scale = Vector2{1, 1} * (1 / scale);
    if (alpha > 0)
        Object().Alpha = 1 / alpha;
}

void BingoCurrencyBar::HandleOnInventoryUpdated(const OnInventoryUpdated&) {
    if (!_isUsingCached)
        Refresh(false);
}

BingoCurrencyBar& BingoPopup::AddCurrencyBar(SceneObject& parent, bool enableButton, StoreGroup storeGroup) {
    SceneObject* const object = BingoService::Pool->SetObject("BingoCurrencyBar", parent, false);
    BingoCurrencyBar* const bar = object ? object->Find<BingoCurrencyBar>() : nullptr;
    if (!bar)
        throw std::runtime_error("There is no currency bar in the pool \"BingoCurrencyBar\"");

    // Resets what the previous popup has changed.
    bar->SetButtonInteraction(true, StoreGroup::Invalid);
    bar->SetButtonInteraction(enableButton, storeGroup);
    bar->SetIsUsingCached(false);
    object->SetActive(true);
    return *bar;
}

}  // namespace bingo
