#include "store/offers/OfferPopups.h"

#include "app/BingoLocalization.h"
#include "app/WorldStateKeys.h"
#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/purchase/IapManager.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/EverySecond.h"
#include "ui/TimeLeft.h"

namespace bingo {

FIELDS(PopupOffer, BASE(Popup), LabelTitle, LabelSubtitle, Packs)
FIELDS(PopupOfferItem, BASE(PopupOffer))
FIELDS(PopupOfferMultiple, BASE(PopupOffer))
FIELDS(PopupOfferStarter, BASE(PopupOffer), LabelExpiry)
FIELDS(PopupOfferLowFunds, BASE(PopupOffer))

namespace {

void SortByQuantity(std::vector<PurchaseItem>& items) {
    std::ranges::stable_sort(items, [](const PurchaseItem& a, const PurchaseItem& b) {
        return StoreTools::StoreItemQuantityComparer(*BingoService::InventoryTools, a.itemTx_id,
                                                     b.itemTx_id) < 0;
    });
}

// Returns a replacement for the smaller pack if the player can't afford the larger one: the store's last
// affordable pack of treats or, if there is none, its first pack.
std::optional<PurchaseItem> GetTreatsMinPurchaseItem(const PurchaseItem& larger) {
    const std::int64_t diamonds = BingoService::Inventory->GetQuantity(BnItemDefId::SOFT_CURRENCY);
    const auto canPay = [&](const PackFace& face) {
        return face.DiamondCost > 0 && face.DiamondCost <= diamonds;
    };
    if (const auto face = PackFace::Of(larger, *BingoService::InventoryTools); face && canPay(*face))
        return std::nullopt;

    const std::string& treats = BingoService::Purchasing->CurrentSoftCurrencyCatalogName();
    std::optional<PurchaseItem> found;
    for (const PurchaseItem& item :
         BingoService::IapManager->GetAllItemsFromCatalog(treats).value_or(IapManager::Items()))
        if (const auto face = PackFace::Of(item, *BingoService::InventoryTools);
            face && (!found || canPay(*face)))
            found = item;
    return found;
}

}  // namespace

void ShowOfferExpired(std::function<void()> onButton) {
    BingoPopup::ShowMessage("Popup_Offer_Message_Expired", "Btn_Close", "Popup_Offer_Title_Expired",
                            std::move(onButton));
}

// --- All offers ---

void PopupOffer::Setup(const std::string& offerType, const PurchaseCatalog& catalog) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::PURCHASE_POPUP, Object().Name);
    _offerType = offerType;
    _catalog = catalog;
    _meta = StoreTools::GetCatalogMeta(catalog);
    _offerExpiry = GetEnd();
    LabelTitle->Caption = GetTitle();
    LabelSubtitle->Caption = BingoService::Localization->Get(_meta["popup"]["subtitleKey"].ValueOr(""));

    const std::vector<PurchaseItem> items = ChooseItems();
    for (std::size_t position = 0; position < Packs.size(); ++position) {
        std::optional<PackFace> face;
        if (position < items.size())
            face = PackFace::Of(items[position], *BingoService::InventoryTools);
        Packs[position]->Object().SetActive(face.has_value());
        if (!face)
            continue;
        Advertise(*face, items[position], position);
        Packs[position]->Show(*face, [this, item = items[position]] { PurchaseOffer(item); });
    }
    Packs.at(0)->Object().FindAbove<Grid>()->Reposition();
    EverySecond::Call(Object(), [this] { ShowTimeLeft(GetTimeLeft()); });
}

std::string PopupOffer::GetTitle() const {
    return BingoService::Localization->Get(_meta["popup"]["titleKey"].ValueOr("Popup_Offer_Title"));
}

void PopupOffer::Advertise(PackFace& face, const PurchaseItem&, std::size_t position) const {
    face.Advertise(_meta["popup"], position);
    const std::string baseSku = _meta["popup"]["baseSku"].ValueOr("");
    if (const auto base = BingoService::IapManager->GetUncatalogedPurchaseItemBySKU(baseSku))
        face.Worth = base->localizedPriceString;
}

std::optional<Date> PopupOffer::GetEnd() const {
    return BingoService::OfferManager->GetOfferExpiryForType(_offerType);
}

std::optional<TimeSpan> PopupOffer::GetTimeLeft() const {
    return _offerExpiry ? std::optional(*_offerExpiry - Object().Owner().Time.ServerNow()) : std::nullopt;
}

void PopupOffer::ShowTimeLeft(std::optional<TimeSpan> left) {
    if (left)
        LabelSubtitle->Caption = DescribeOfferTime(*left, "Popup_Offer_SubTitle_Expired");
}

void PopupOffer::PurchaseOffer(const PurchaseItem& item) {
    if (const std::optional<TimeSpan> left = GetTimeLeft(); left && *left <= TimeSpan::zero())
        CloseAndRun([] { ShowOfferExpired([] { BingoPopup::ShowDefaultStore(); }); });
    else if (!BingoService::Purchasing->HasSufficientFunds(item))
        BingoPopup::ShowDefaultStore();
    else
        CloseAndRun([&] { BingoService::OfferManager->BeginPurchase(_offerType, _catalog, item); });
}

// --- The starter ---

std::optional<Date> PopupOfferStarter::GetEnd() const {
    return BingoService::OfferManager->GetOfferExpiryForType(_meta["offer"]["type"].ValueOr(_offerType));
}

void PopupOfferStarter::ShowTimeLeft(std::optional<TimeSpan> left) {
    LabelExpiry->Object().SetActive(left.has_value());
    LabelExpiry->Caption = FormatCountdown(left.value_or(TimeSpan::zero()));
}

// --- Low funds ---

std::string PopupOfferLowFunds::GetTitle() const {
    const bool isDiamonds = _offerType == PurchaseOfferType::PostGameLowHard;
    const PackGrant many{isDiamonds ? BnItemDefId::SOFT_CURRENCY : BnItemDefId::TREATS, 2};
    const BingoLocalization& texts = *BingoService::Localization;
    return texts.Get("Popup_Offer_Title_LowFunds_Type",
                     {{"[currency]", UppercaseFirst(texts.Get(many.NameKey()), false)}});
}

std::vector<PurchaseItem> PopupOfferLowFunds::ChooseItems() const {
    std::vector<PurchaseItem> items = _catalog.purchaseItems;
    SortByQuantity(items);
    if (_offerType == PurchaseOfferType::PostGameLowHard || items.size() < 2)
        return items;
    items[0] = GetTreatsMinPurchaseItem(items[1]).value_or(items[0]);
    SortByQuantity(items);
    return items;
}

void PopupOfferLowFunds::Advertise(PackFace& face, const PurchaseItem& item, std::size_t position) const {
    face.Advertise(_meta["popup"], position);
    if (item.catalog != _catalog.name)
        face.DiscountPercent = 0;  // a pack from the store keeps its usual price
    face.FooterKey =
        WithDefault(face.FooterKey, position == 0 ? "Popup_Offer_Footer_A" : "Popup_Offer_Footer_B");
}

void PopupOfferLowFunds::OnPush() {
    if (_catalog.purchaseItems.size() < 2)
        Close();
}

}  // namespace bingo
