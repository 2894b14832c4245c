#pragma once
#include "app/Events.h"
#include "platform/widgets/Controls.h"
#include "player/BasicInventory.h"
#include "ui/Navigation.h"

namespace bingo {

// Shows the player's diamonds and treats, each with a button to the store. The numbers count up or down when
// the inventory changes.
class BingoCurrencyBar : public Component {
  public:
    Ref<Button> diamondStoreButton, treatsStoreButton;
    Ref<SceneObject> diamondStoreIcon, treatsStoreIcon;
    Ref<Label> DiamondsLabel, TreatsLabel;
    Ref<SceneObject> PanelVfx;  // in front of the rest of its screen, for icons that fly to the bar

    void Refresh(bool isImmediate);
    void SetButtonInteraction(bool isEnabled, StoreGroup storeGroup);  // Invalid means both
    void OnButtonOpenStoreDiamonds();
    void OnButtonOpenStoreTreats();
    void PlayCollectVfx(std::int64_t itemDefId);  // on the icon of that currency

    // For screens that show rewards at their own pace: while true, the bar ignores the inventory, and the
    // screen changes the numbers. When switched off, the bar counts to what the player owns.
    void SetIsUsingCached(bool isUsingCached);
    bool IsUsingCached() const { return _isUsingCached; }
    void AddQuantity(std::int64_t itemDefId, std::int64_t quantity, bool isImmediate);  // only while cached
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

// Adds the currency bar to a popup, in the upper left corner of the screen. All popups share one bar, so each
// must call this in OnPush and again in OnReturn. enableButton applies to storeGroup; the other buttons are
// enabled.
BingoCurrencyBar& AddCurrencyBar(SceneObject& parent, bool enableButton = true,
                                 StoreGroup storeGroup = StoreGroup::Invalid);

}  // namespace BingoPopup
}  // namespace bingo
