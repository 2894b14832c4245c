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

// The tiles of one StoreGroup: diamonds or treats.
class StoreShelf : public Component {
  public:
    Ref<ScrollView> Scroll;
    Ref<Grid> Tiles;
    Ref<Widget> Extent;  // how far it scrolls

    void Show(bool isShown);  // scrolled to its first tile
    void SlideIn();
    bool FitsDecoration() const;  // whether the decoration has space next to the tiles
};

// The store: diamonds for money, with offers and free tiles, and treats for diamonds. Keeps its tiles between
// visits as long as they are up to date.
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

    // Called by its buttons and tiles.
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
    bool AreTilesCurrent() const;
    void BuildTiles();
    void AddPacks(StoreShelf& shelf, const std::string& catalogName, const char* poolKey);
    void AddOffer(const std::string& offerType);
    template <class Tile>
    Tile* AddTile(StoreShelf& shelf, const char* poolKey, const std::string& name);
    void ApplyStyle();
    void Present();

    StoreGroup _activeGroup = StoreGroup::Diamonds;
    std::vector<Ref<IBingoStoreItem>> _tiles;
    std::string _diamondsCatalogName, _treatsCatalogName;  // from which _tiles were built
    std::optional<double> _loadEndSeconds;  // in real time; the spinner is shown at least until then
    bool _hasReportedNoItems = false;       // on this visit
};

namespace BingoPopup {

// Opens the store, or only switches the group if it is already open.
PopupStore& ShowStore(StoreGroup storeGroup, bool fromInsufficientFunds = false);
PopupStore& ShowDefaultStore();
void CloseStore();  // if it is on top

// Open the diamonds tab when the player can't pay for something, even if treats are missing.
PopupStore& ShowInsufficientFundsFromQuantity(std::int64_t minQuantity);
PopupStore& ShowInsufficientFundsFromTx(std::int64_t itemTxId);

}  // namespace BingoPopup
}  // namespace bingo
