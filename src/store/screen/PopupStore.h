#pragma once
#include "platform/widgets/Controls.h"
#include "platform/widgets/Layout.h"
#include "platform/widgets/Scrolling.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/Navigation.h"
#include "ui/UIScreen.h"

namespace bingo {

class BingoCurrencyBar;
class IBingoStoreItem;

// The tiles of one group.
class StoreShelf : public Component {
  public:
    Ref<ScrollView> Scroll;
    Ref<Grid> Tiles;
    Ref<Widget> Extent;  // how far it scrolls

    void Show(bool isShown);  // from its first tile on
    void SlideIn();
    bool LeavesRoomBeside() const;  // for something to look at
};

// The stall: diamonds for money with the offers and what is free, and treats for diamonds. It keeps its tiles
// from one visit to the next, as long as they are true.
class PopupStore : public Popup {
  public:
    Ref<StoreShelf> ShelfDiamonds, ShelfTreats;
    Ref<Button> ButtonDiamonds, ButtonTreats;
    Ref<SceneObject> Spinner, Decoration;
    Ref<BingoCurrencyBar> CurrencyBar;

    void Init(StoreGroup storeGroup);
    void SwitchStoreGroup(StoreGroup storeGroup);
    StoreGroup ActiveGroup() const { return _activeGroup; }
    bool IsLoading() const { return _loadEndSeconds.has_value(); }
    void RefreshStore();

    // For its buttons and tiles.
    void SelectSwitchToHardCurrency() { SwitchStoreGroup(StoreGroup::Diamonds); }
    void SelectSwitchToSoftCurrency() { SwitchStoreGroup(StoreGroup::Treats); }
    void HandleClose();
    static void OnStoreItemSelected();

    void OnFixedStep() override;

  private:
    void OnPush() override;
    void OnReturn(UIScreen&) override { Show(); }
    void OnEnabled() override;
    void HandleOnStoreCatalogsChanged(const ServicePurchasing::OnStoreCatalogsChanged&);

    void Show();
    bool AreTilesTrue() const;
    void BuildTiles();
    void AddPacks(StoreShelf& shelf, const std::string& catalogName, const char* poolKey);
    void AddOffer(const std::string& offerType);
    template <class Tile>
    Tile* AddTile(StoreShelf& shelf, const char* poolKey, const std::string& name);
    void ApplyStyle();
    void Present();

    StoreGroup _activeGroup = StoreGroup::Diamonds;
    std::vector<Ref<IBingoStoreItem>> _tiles;
    std::string _diamondsCatalogName, _treatsCatalogName;  // of those
    std::optional<double> _loadEndSeconds;                 // of real time: the spinner turns at least so long
    bool _hasToldOfNoItems = false;                        // on this visit
};

namespace BingoPopup {

// One that is open only changes its group.
PopupStore& ShowStore(StoreGroup storeGroup, bool fromInsufficientFunds = false);
PopupStore& ShowDefaultStore();
void CloseStore();  // if it is on top

// The player can't pay for something: both lead to the diamonds, whatever is missing.
PopupStore& ShowInsufficientFundsFromQuantity(std::int64_t minQuantity);
PopupStore& ShowInsufficientFundsFromTx(std::int64_t itemTxId);

}  // namespace BingoPopup
}  // namespace bingo
