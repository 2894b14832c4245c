#include "store/screen/PopupStore.h"

#include "analytics/adverts/BingoFyber.h"
#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/assets/SceneObjectPool.h"
#include "app/settings/ServiceConfig.h"
#include "platform/scene/Tweens.h"
#include "social/invite/SocialPrompts.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/purchase/IapManager.h"
#include "store/screen/FreeTiles.h"
#include "store/style/ServiceStyle.h"
#include "store/style/StyleController.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(StoreShelf, Scroll, Tiles, Extent)
FIELDS(PopupStore, BASE(Popup), CALL(SelectSwitchToHardCurrency), CALL(SelectSwitchToSoftCurrency),
       CALL(HandleClose), ShelfDiamonds, ShelfTreats, ButtonDiamonds, ButtonTreats, Spinner, Decoration)

namespace {

using OnStoreCatalogsChanged = ServicePurchasing::OnStoreCatalogsChanged;

// The value of STORE_SHOW_CONTEXT if the player couldn't pay.
constexpr auto InsufficientFunds = "InsufficientFunds";

bool AreServicesReady() {
    const ServicePurchasing& purchasing = *BingoService::Purchasing;
    const bool isOpening = purchasing.IsWorking() && !purchasing.IapManagerInitialized();
    return purchasing.IsInitialized() && !isOpening && !BingoService::Style->IsLoading();
}

std::vector<std::string> GetOffersDue() {
    std::vector<std::string> due;
    if (BingoService::Config->QueryAsJson("Store_EnableOffers", 1) >= 1)
        for (const char* const offerType : PurchaseOfferType::Standing)
            if (BingoService::OfferManager->HasValidOffer(offerType))
                due.emplace_back(offerType);
    return due;
}

}  // namespace

// --- A shelf ---

static float GetWidth(const Grid& tiles) {
    return float((int(tiles.Items().size()) + tiles.PerLine - 1) / tiles.PerLine) * tiles.Cell.X;
}

void StoreShelf::Show(bool isShown) {
    constexpr float Margin = 8;
    Object().SetActive(isShown);
    if (!isShown)
        return;
    Tiles->Reposition();
    // At least as wide as the view, so that a few tiles are centred.
    Extent->Size.X = std::max(GetWidth(*Tiles) + 2 * Margin, Scroll->Bounds().Width);
    Scroll->ResetPosition();
}

bool StoreShelf::FitsDecoration() const {
    return GetWidth(*Tiles) + Tiles->Cell.X <= Scroll->Bounds().Width;
}

void StoreShelf::SlideIn() {
    Object().Position.X = Scroll->Bounds().Width;
    StartTween<TweenPosition>(Object(), 0.35f, {0, 0});
}

// --- Opening and closing ---

void PopupStore::Init(StoreGroup storeGroup) {
    _activeGroup = storeGroup == StoreGroup::Treats ? StoreGroup::Treats : StoreGroup::Diamonds;
}

void PopupStore::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnStoreCatalogsChanged>(),
             {this, &PopupStore::HandleOnStoreCatalogsChanged});
}

void PopupStore::OnPush() {
    BingoService::Fyber->Mediate();
    _hasReportedNoItems = false;
    Show();
}

// Closes the store, because its prices may be outdated. It stays open during a match, below another popup,
// and while it is loading, when it shows no prices.
void PopupStore::HandleOnStoreCatalogsChanged(const OnStoreCatalogsChanged&) {
    if (!IsLoading() && !AppStateController::IsCurrentState(AppStateName::GamePlay) &&
        BingoService::Purchasing->IapManagerInitialized())
        Close();
}

void PopupStore::HandleClose() {
    Close();
    const bool wasShort = BingoService::WorldState->GetEntry(WorldStateKeys::STORE_SHOW_CONTEXT, "") ==
                          std::string(InsufficientFunds);
    BingoService::WorldState->InsertEntry(WorldStateKeys::STORE_SHOW_CONTEXT, "");
    if (wasShort && !AppStateController::IsCurrentState(AppStateName::GamePlay))
        BingoPopup::ShowSocialSendInvite();
}

void PopupStore::OnStoreItemSelected() {
    BingoService::WorldState->InsertEntry(WorldStateKeys::STORE_SHOW_CONTEXT, "");
}

void PopupStore::Show() {
    BingoService::WorldState->InsertEntry(WorldStateKeys::PURCHASE_POPUP, Object().Name);
    CurrencyBar = &BingoPopup::AddCurrencyBar(Object());
    BingoService::Purchasing->RetryInit();
    if (AreServicesReady() && AreTilesCurrent())
        return Present();

    _loadEndSeconds =
        Object().Owner().Time.RealTime() + BingoService::Config->QueryAsJson("Timing_Popup_Delay", 0.2);
    Spinner->SetActive(true);
    ApplyStyle();
    SwitchStoreGroup(_activeGroup);
}

// Waits here rather than in a routine, so that closing the store ends the wait.
void PopupStore::OnFixedStep() {
    if (!IsLoading() || !IsOnTop() || !AreServicesReady() ||
        Object().Owner().Time.RealTime() < *_loadEndSeconds)
        return;
    Guard([&] { BuildTiles(); });
    Present();
    if (_tiles.empty() && !std::exchange(_hasReportedNoItems, true))
        BingoPopup::ShowMessage("Popup_Store_NoItems");
}

void PopupStore::Present() {
    _loadEndSeconds.reset();
    Spinner->SetActive(false);
    ApplyStyle();
    RefreshStore();
    (_activeGroup == StoreGroup::Treats ? ShelfTreats : ShelfDiamonds)->SlideIn();
}

void PopupStore::RefreshStore() {
    for (const Ref<IBingoStoreItem>& tile : _tiles)
        Guard([&] { tile->Refresh(); });
    SwitchStoreGroup(_activeGroup);
}

void PopupStore::SwitchStoreGroup(StoreGroup storeGroup) {
    Init(storeGroup);
    const bool isTreats = _activeGroup == StoreGroup::Treats;
    ShelfDiamonds->Show(!isTreats && !IsLoading());
    ShelfTreats->Show(isTreats && !IsLoading());
    Decoration->SetActive((isTreats ? ShelfTreats : ShelfDiamonds)->FitsDecoration());
    ButtonDiamonds->IsClickable = isTreats;
    ButtonTreats->IsClickable = !isTreats;
    if (!IsOnTop())
        return;  // another popup may have taken the currency bar
    CurrencyBar->SetButtonInteraction(isTreats, StoreGroup::Diamonds);
    CurrencyBar->SetButtonInteraction(!isTreats, StoreGroup::Treats);
}

void PopupStore::ApplyStyle() {
    if (BingoService::Style->IsLoading())
        return;  // the decorations may not be loaded yet
    for (StyleController* const controller : Object().FindAllBelow<StyleController>())
        controller->ApplyStyle(BingoService::Style->GetCurrentStyleConfig(), *BingoService::ResourceFacade);
}

// --- The tiles ---

bool PopupStore::AreTilesCurrent() const {
    const ServicePurchasing& purchasing = *BingoService::Purchasing;
    const auto isMissing = [&](std::string_view name) {
        return !ShelfDiamonds->Tiles->Object().FindChild(name);
    };
    // The platform's store may find products after it has opened.
    const auto isNew = [&](const PurchaseItem& item) {
        return !item.localizedPriceString.empty() && isMissing(item.sku);
    };
    return !_tiles.empty() && purchasing.IsAvailable() &&
           _diamondsCatalogName == purchasing.CurrentHardCurrencyCatalogName() &&
           _treatsCatalogName == purchasing.CurrentSoftCurrencyCatalogName() &&
           std::ranges::all_of(_tiles, [](const Ref<IBingoStoreItem>& tile) { return tile->IsValid(); }) &&
           std::ranges::none_of(BingoService::IapManager->GetAllItemsFromCatalog(_diamondsCatalogName)
                                    .value_or(IapManager::Items()),
                                isNew) &&
           std::ranges::none_of(GetOffersDue(), isMissing) &&
           std::ranges::none_of(
               GetFreeTiles(), [&](const FreeTile& kind) { return kind.IsDue() && isMissing(kind.PoolKey); });
}

void PopupStore::BuildTiles() {
    for (const Ref<IBingoStoreItem>& tile : std::exchange(_tiles, {})) {
        tile->Object().SetActive(false);
        tile->Object().Destroy();
    }
    const ServicePurchasing& purchasing = *BingoService::Purchasing;
    if (!purchasing.IsAvailable())
        return;
    _diamondsCatalogName = purchasing.CurrentHardCurrencyCatalogName();
    _treatsCatalogName = purchasing.CurrentSoftCurrencyCatalogName();

    // The store button on the map announces the advert, so its tile comes first.
    const auto addFree = [this](const FreeTile& kind) {
        if (kind.IsDue())
            AddTile<IBingoStoreItem>(*ShelfDiamonds, kind.PoolKey, kind.PoolKey);
    };
    addFree(GetFreeTiles().front());
    AddPacks(*ShelfDiamonds, _diamondsCatalogName, "BingoStoreItemHardCurrency");
    for (const std::string& offerType : GetOffersDue())
        AddOffer(offerType);
    for (const FreeTile& kind : GetFreeTiles().subspan(1))
        addFree(kind);
    AddPacks(*ShelfTreats, _treatsCatalogName, "BingoStoreItemSoftCurrency");
}

void PopupStore::AddPacks(StoreShelf& shelf, const std::string& catalogName, const char* poolKey) {
    // The unnamed catalog contains every visible product, so it isn't shown.
    const std::optional<IapManager::Items> items =
        catalogName.empty() ? std::nullopt : BingoService::IapManager->GetAllItemsFromCatalog(catalogName);
    if (!items)
        return LogWarning("catalog " + catalogName + ": the store has none of that name");
    for (const PurchaseItem& item : *items) {
        if (!item.isVisible && &shelf == ShelfDiamonds.Get())  // isVisible applies only to diamonds
            continue;
        if (const std::optional<PackFace> face = PackFace::Of(item, *BingoService::InventoryTools))
            if (auto* const tile = AddTile<BingoStoreItemHardCurrency>(shelf, poolKey, item.sku))
                tile->Setup(item, *face);
    }
}

void PopupStore::AddOffer(const std::string& offerType) {
    const PurchaseCatalog& catalog = BingoService::OfferManager->GetOffer(offerType)->Catalog;
    const char* const poolKey = offerType == PurchaseOfferType::PostLoadStarter ? "BingoStoreItemOfferStarter"
                                : catalog.purchaseItems.size() > 1              ? "BingoStoreItemOfferMulti"
                                                                                : "BingoStoreItemOfferSingle";
    if (auto* const tile = AddTile<StoreOfferTile>(*ShelfDiamonds, poolKey, offerType))
        tile->Setup(offerType, catalog);
}

// Clones the tile, so that the pool can't run out however long the catalog is.
template <class Tile>
Tile* PopupStore::AddTile(StoreShelf& shelf, const char* poolKey, const std::string& name) {
    Ref<Tile> tile;
    if (!BingoService::Pool->TrySafeSetObjectClone(tile, poolKey, shelf.Tiles->Object()))
        return nullptr;
    tile->Object().Name = name;
    _tiles.emplace_back(tile.Get());
    return tile.Get();
}

// --- Opening it from elsewhere ---

PopupStore& BingoPopup::ShowStore(StoreGroup storeGroup, bool fromInsufficientFunds) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::STORE_SHOW_CONTEXT,
                                          fromInsufficientFunds ? InsufficientFunds : "");
    PopupStore* const store = BingoService::Screen->GetScreen<PopupStore>();
    if (!store || !store->IsPushed())
        return Show<PopupStore>([=](PopupStore& popup) { popup.Init(storeGroup); });
    store->SwitchStoreGroup(storeGroup);
    return *store;
}

PopupStore& BingoPopup::ShowDefaultStore() {
    return ShowStore(StoreGroup::Diamonds);
}

void BingoPopup::CloseStore() {
    BingoService::Screen->PopScreen<PopupStore>();
}

PopupStore& BingoPopup::ShowInsufficientFundsFromQuantity(std::int64_t) {
    return ShowStore(StoreGroup::Diamonds, true);
}

PopupStore& BingoPopup::ShowInsufficientFundsFromTx(std::int64_t) {
    return ShowStore(StoreGroup::Diamonds, true);
}

}  // namespace bingo
