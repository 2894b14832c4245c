#pragma once
#include "app/Events.h"
#include "platform/widgets/Controls.h"
#include "player/BasicInventory.h"
#include "ui/Navigation.h"

namespace bingo {

// The player's diamonds and treats, each with its way to the store. They count to their new number when the
// inventory changes.
class BingoCurrencyBar : public Component {
  public:
    Ref<Button> diamondStoreButton, treatsStoreButton;
    Ref<SceneObject> diamondStoreIcon, treatsStoreIcon;
    Ref<Label> DiamondsLabel, TreatsLabel;
    Ref<SceneObject> PanelVfx;  // over all else: for what flies to the bar

    void Refresh(bool isImmediate);
    void SetButtonInteraction(bool isEnabled, StoreGroup storeGroup);  // Invalid: both
    void OnButtonOpenStoreDiamonds();
    void OnButtonOpenStoreTreats();
    void PlayCollectVfx(std::int64_t itemDefId);  // on the icon of that currency

    // For a screen that hands out rewards at its own pace: the bar keeps the numbers that it has, and the
    // screen moves them. Switched off, it counts to what the player really owns.
    void SetIsUsingCached(bool isUsingCached);
    bool IsUsingCached() const { return _isUsingCached; }
    void AddQuantity(std::int64_t itemDefId, std::int64_t quantity, bool isImmediate);  // only then
    void SetQuantity(std::int64_t itemDefId, std::int64_t quantity, bool isImmediate);
    std::int64_t GetQuantityCached(std::int64_t itemDefId) const;

    void OnEnabled() override;
    void OnLateFrame() override;

  private:
    void HandleOnInventoryUpdated(const OnInventoryUpdated&);

    BasicInventory _cachedInventory;
    bool _isUsingCached = false;
};

namespace BingoPopup {

// Hangs the bar into the upper left corner of a popup's screen, showing what the player owns. All popups
// share one, so each takes it in OnPush and again in OnReturn. The buttons of other groups are enabled.
BingoCurrencyBar& AddCurrencyBar(SceneObject& parent, bool enableButton = true,
                                 StoreGroup storeGroup = StoreGroup::Invalid);

}  // namespace BingoPopup
}  // namespace bingo
