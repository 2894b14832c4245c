#include "store/screen/StoreTiles.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "store/offers/OfferPopups.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/screen/PopupStore.h"
#include "ui/EverySecond.h"
#include "ui/TimeLeft.h"

namespace bingo {

FIELDS(BingoStoreItemHardCurrency)
FIELDS(BingoStoreItemSoftCurrency)
FIELDS(StoreOfferTile, CALL(OnButtonActivate), TimerBanner, LabelTimer)
FIELDS(BingoStoreItemOfferStarter, BASE(StoreOfferTile))
FIELDS(BingoStoreItemOfferSingle, BASE(StoreOfferTile))
FIELDS(BingoStoreItemOfferMulti, BASE(StoreOfferTile), Packs)

void IBingoStoreItem::ShowPack(const PackFace& face) {
    Object().Find<PackDisplay>()->Show(face, [this] { OnButtonActivate(); });
}

void IBingoStoreItem::LeaveStore() {
    PopupStore::OnStoreItemSelected();
    BingoPopup::CloseStore();
}

// --- Packs ---

void BingoStoreItemHardCurrency::Setup(const PurchaseItem& item, PackFace face) {
    _item = item;
    _face = std::move(face);
    _face.Advertise(StoreTools::GetStoreItemMetaData(item).value_or(StoreItemMetaData()));
}

void BingoStoreItemHardCurrency::OnButtonActivate() {
    LeaveStore();
    BingoService::Purchasing->BeginIap(_item);
}

void BingoStoreItemSoftCurrency::OnButtonActivate() {
    if (BingoService::Purchasing->HasSufficientFunds(_item))
        BingoStoreItemHardCurrency::OnButtonActivate();
    else
        BingoPopup::ShowInsufficientFundsFromTx(_item.itemTx_id);
}

// --- Offers ---

void StoreOfferTile::Setup(const std::string& offerType, const PurchaseCatalog& catalog) {
    _offerType = offerType;
    _catalog = catalog;
}

bool StoreOfferTile::IsValid() const {
    PurchaseOfferManager& offers = *BingoService::OfferManager;
    return offers.HasValidOffer(_offerType) && offers.GetOffer(_offerType)->Catalog.name == _catalog.name;
}

void StoreOfferTile::Refresh() {
    _end = BingoService::OfferManager->GetOfferExpiryForType(_offerType);
    TimerBanner->SetActive(_end.has_value());
    EverySecond::Call(Object(), [this] {
        if (_end)
            LabelTimer->Caption = FormatCountdown(*_end - Object().Owner().Time.ServerNow());
    });
    ShowPacks();
}

void StoreOfferTile::ShowPacks() {
    PackFace face = PackFace::Of(_catalog.purchaseItems.at(0), *BingoService::InventoryTools).value();
    face.Advertise(StoreTools::GetCatalogMeta(_catalog, "popup"), 0);
    face.DiscountPercent = 0;  // the offer's discount and banner are only shown in its popup
    face.BannerKey = !_end && face.Grants.size() > 1 ? "Store_MixedPack" : "";
    ShowPack(face);
}

void StoreOfferTile::OnButtonActivate() {
    if (!_end || *_end > Object().Owner().Time.ServerNow())
        return TakeOffer();
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_TAP_INVALID);
    ShowOfferExpired();
}

void StoreOfferTile::TakeOffer() {
    LeaveStore();
    BingoService::OfferManager->BeginPurchase(_offerType, _catalog, _catalog.purchaseItems.at(0));
}

void BingoStoreItemOfferMulti::ShowPacks() {
    for (std::size_t position = 0; position < Packs.size(); ++position) {
        Packs[position]->Object().SetActive(position < _catalog.purchaseItems.size());
        if (position >= _catalog.purchaseItems.size())
            continue;
        PackFace face = PackFace::Of(_catalog.purchaseItems[position], *BingoService::InventoryTools).value();
        if (face.Grants.size() > 1)
            face.Price.clear();  // the second item is shown in its place
        Packs[position]->Show(face);
    }
    Packs.at(0)->Object().FindAbove<Grid>()->Reposition();
}

void BingoStoreItemOfferMulti::TakeOffer() {
    PopupStore::OnStoreItemSelected();
    BingoService::OfferManager->ShowOffer(_offerType);
}

}  // namespace bingo
