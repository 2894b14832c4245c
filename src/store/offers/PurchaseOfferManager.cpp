#include "store/offers/PurchaseOfferManager.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/settings/RemoteConfigKey.h"
#include "app/settings/ServiceConfig.h"
#include "online/clients/BnMatchClient.h"
#include "online/records/BnCommon.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/User.h"
#include "store/offers/OfferPopups.h"
#include "store/purchase/IapManager.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

using Type = PurchaseOfferType;
using StoreTools::ReadWholeNumber;

constexpr std::pair<const char*, const char*> CatalogSettings[] = {
    {Type::PostLoadStarter, RemoteConfigKey::CatalogOfferStarter},
    {Type::PostLoadSale, RemoteConfigKey::CatalogOfferSale},
    {Type::PostProgression, RemoteConfigKey::CatalogOfferProgression},
    {Type::PostGameLowHard, RemoteConfigKey::CatalogOfferLowHard},
    {Type::PostGameLowSoft, RemoteConfigKey::CatalogOfferLowSoft},
    {Type::PostGameHelp, RemoteConfigKey::CatalogOfferHelp},
};

// Keys in the saved state.
constexpr auto StateKey_PrimaryCatalog = "primaryCatalog";
constexpr auto StateKey_StartDate = "startDate";
constexpr auto StateKey_EndDate = "endDate";
constexpr auto StateKey_ExpiredDate = "expiredDate";
constexpr auto StateKey_FrequencyCount = "frequencyCount";
constexpr auto StateKey_PurchaseCount = "purchaseCount";
constexpr auto StateKey_Purchase = "purchase";  // the record of the pending purchase
constexpr auto StateKey_PurchaseOfferType = "type";
constexpr auto StateKey_PurchaseCatalog = "catalogName";
constexpr auto StateKey_PurchaseSku = "sku";

bool IsLowFunds(std::string_view offerType) {
    return offerType == Type::PostGameLowHard || offerType == Type::PostGameLowSoft;
}

// The first rooms each introduce something new, so offers wait for some progress. Those for low funds need
// less.
bool IsNewcomerFor(std::string_view offerType) {
    const char* const setting = IsLowFunds(offerType) ? "Offers_LowFundsMinProgress" : "Offers_MinProgress";
    return BingoService::User->GetProgress() < BingoService::Config->QueryAsJson(setting, 0);
}

bool HasWonLastMatch() {
    const auto& response = BingoService::Online->Client.BnMatchClient->MatchReportResponse;
    return response && response->Report && response->Report->Outcome == MatchOutcome::Win;
}

// Returns why a catalog can't be offered, or an empty string. One bad pack rules out the whole catalog,
// because banners and stickers are assigned to packs by position.
std::string FindMistake(const PurchaseCatalog& catalog, const Value& meta) {
    for (const std::string name : {"offer", "popup"})
        if (!meta[name].As<Map<std::string, Value>>())
            return "its meta data has no object \"" + name + '"';

    const Value& rules = meta["offer"];
    constexpr int Most = 1'000'000;
    for (const std::string name : {"durationHours", "maxPurchaseCount", "frequency", "thresholdCutoff"}) {
        const int number = ReadWholeNumber(rules[name]).value_or(0);
        if (!rules[name].IsNull() && (number < 1 || number > Most))
            return name + " is " + ToJson(rules[name]) + ", expected a whole number above 0";
    }
    if (Date end; !rules["endDate"].IsNull() && !DateFromText(rules["endDate"].ValueOr(""), end))
        return "endDate is " + ToJson(rules["endDate"]) + ", expected a date";

    for (const PurchaseItem& item : catalog.purchaseItems)
        if (!PackFace::Of(item, *BingoService::InventoryTools))
            return item.sku + " can't be sold";
    return catalog.purchaseItems.empty() ? "it has no pack" : "";
}

template <class T>
Popup& ShowPopup(const std::string& offerType, const PurchaseCatalog& catalog) {
    return BingoPopup::Show<T>([&](T& popup) { popup.Setup(offerType, catalog); });
}

}  // namespace

PurchaseOfferManager::PurchaseOfferManager(EventBus& eventBus, BingoPreferences& preferences,
                                           const TamperProofing& signer, const Clock& time)
    : UserState(preferences, signer), _eventBus(eventBus), _time(time) {}

// --- Catalogs ---

void PurchaseOfferManager::Init(const std::string& userId) {
    if (std::exchange(_userId, userId) == userId)
        return;
    _catalogs.clear();
    UserState.LoadState(userId);
}

void PurchaseOfferManager::RefreshCatalogNames() {
    _catalogNames.clear();
    for (const auto& [offerType, setting] : CatalogSettings) {
        std::string name = BingoService::Config->QueryAsJson(setting, std::string());
        // A starter offer that has begun isn't replaced until it ends.
        if (std::string_view(offerType) == Type::PostLoadStarter)
            name = WithDefault(UserState.GetText(offerType, StateKey_PrimaryCatalog), name);
        if (!name.empty())
            _catalogNames.Add(offerType, name);
    }
}

void PurchaseOfferManager::UpdateCatalogs() {
    _catalogs.clear();
    if (!BingoService::Purchasing->IapManagerInitialized())
        return;
    for (const auto& [offerType, name] : _catalogNames) {
        const std::optional<PurchaseCatalog> catalog = BingoService::IapManager->GetPurchaseCatalog(name);
        if (!catalog)
            continue;
        const Value meta = StoreTools::GetCatalogMeta(*catalog);
        if (const std::string mistake = FindMistake(*catalog, meta); !mistake.empty())
            LogWarning("catalog " + name + " is not offered: " + mistake);
        else
            _catalogs.Add(offerType, {*catalog, meta});
    }
    _eventBus.Send(OnPurchaseOffersUpdated());
}

// --- Validity ---

std::optional<Date> PurchaseOfferManager::GetOfferExpiryForType(std::string_view offerType) const {
    return UserState.GetDate(offerType, StateKey_EndDate);
}

bool PurchaseOfferManager::HasValidOffer(const std::string& offerType) {
    const PurchaseOfferCatalog* const offer = GetOffer(offerType);
    if (!offer || IsNewcomerFor(offerType))
        return false;

    // A new catalog is a new offer, with its own dates and counts.
    const std::string before = UserState.GetText(offerType, StateKey_PrimaryCatalog);
    const bool isReplaced =
        !before.empty() && before != offer->Catalog.name && offerType != Type::PostLoadStarter;
    if (isReplaced)
        MarkOfferExpired(before, offerType);
    if (isReplaced || before.empty())
        UserState.UpdateValue(offerType, StateKey_PrimaryCatalog, offer->Catalog.name);

    return TestExpiryConditions(offerType, *offer) &&
           TestDisplayConditions(offerType, offer->CatalogOfferData());
}

std::string PurchaseOfferManager::GetPriorityOfferType() {
    for (const char* const offerType : Type::Standing)
        if (HasValidOffer(offerType))
            return offerType;
    return "";
}

bool PurchaseOfferManager::TestExpiryConditions(const std::string& offerType,
                                                const PurchaseOfferCatalog& offer) {
    if (!UserState.GetText(offerType, StateKey_ExpiredDate).empty() ||
        UserState.HasExpired(offer.Catalog.name))
        return false;

    const Date now = _time.ServerNow();
    const auto lastsUntil = [&](Date end) {
        if (end > now)
            UserState.UpdateValue(offerType, StateKey_EndDate, DateToText(end));
        else
            MarkOfferExpired(offer.Catalog.name, offerType);
        return end > now;
    };
    const Value& rules = offer.CatalogOfferData();
    if (Date end; DateFromText(rules["endDate"].ValueOr(""), end) && !lastsUntil(end))
        return false;
    const std::optional<int> hours = ReadWholeNumber(rules["durationHours"]);
    if (!hours)
        return true;

    // A start date in the future was saved while the clock was wrong.
    const std::optional<Date> begun = UserState.GetDate(offerType, StateKey_StartDate);
    const Date start = std::min(begun.value_or(now), now);
    if (start != begun) {
        UserState.UpdateValue(offerType, StateKey_StartDate, DateToText(start));
        UserState.SaveState();  // otherwise the offer begins anew when the game restarts
    }
    return lastsUntil(start + std::chrono::hours(*hours));
}

// Limits how often the offers after a match appear: for low funds at most every `frequency` matches, as help
// after that many matches in a row without a win.
bool PurchaseOfferManager::TestDisplayConditions(const std::string& offerType, const Value& offerData) {
    const bool isHelp = offerType == Type::PostGameHelp;
    if (!isHelp && !IsLowFunds(offerType))
        return true;

    const int count = UserState.GetCount(offerType, StateKey_FrequencyCount);
    const std::optional<int> frequency = ReadWholeNumber(offerData["frequency"]);
    if (frequency && count % *frequency != 0)
        return false;
    if (isHelp && (HasWonLastMatch() || (frequency && count == 0)))
        return false;
    UserState.UpdateValue(offerType, StateKey_FrequencyCount, 0);
    return true;
}

bool PurchaseOfferManager::TestLowFundsConditions(std::string_view offerType) const {
    const PurchaseOfferCatalog* const offer = GetOffer(offerType);
    if (!offer || offer->Catalog.purchaseItems.size() < 2)
        return false;
    const Value& rules = offer->CatalogOfferData();
    const IBingoInventory& inventory = *BingoService::Inventory;
    if (offerType == Type::PostGameLowSoft)
        return inventory.GetQuantity(BnItemDefId::TREATS) <
               ReadWholeNumber(rules["thresholdCutoff"]).value_or(10);

    const std::int64_t roomId = std::max<std::int64_t>(BingoService::User->GetProgress(), 1);
    const auto cost = BingoService::InventoryTools->GetMatchCostFromTxProgram(roomId, 2);
    return cost && double(inventory.GetQuantity(BnItemDefId::SOFT_CURRENCY)) <
                       rules["thresholdFactor"].ValueOr(2.0) * -cost->outChangeQuantity;
}

bool PurchaseOfferManager::AreFundsLow() const {
    return !IsNewcomerFor(Type::PostGameLowHard) &&
           (TestLowFundsConditions(Type::PostGameLowHard) || TestLowFundsConditions(Type::PostGameLowSoft));
}

void PurchaseOfferManager::MarkOfferExpired(const std::string& catalogName, const std::string& offerType) {
    UserState.ClearOffer(offerType);
    UserState.AddToExpired(catalogName);
}

// --- Popups ---

Popup* PurchaseOfferManager::ShowPostLoadOffer() {
    if (BingoService::Config->QueryAsJson("Offers_PostLoad", 1) < 1)
        return nullptr;
    for (const char* const offerType : Type::Standing)
        if (Popup* const popup = ShowOffer(offerType))
            return popup;
    return nullptr;
}

Popup* PurchaseOfferManager::ShowPostGameplayOffer() {
    for (const char* const offerType :
         {Type::PostProgression, Type::PostGameLowHard, Type::PostGameLowSoft, Type::PostGameHelp})
        if (!IsLowFunds(offerType) || TestLowFundsConditions(offerType))
            if (Popup* const popup = ShowOffer(offerType))
                return popup;
    return nullptr;
}

void PurchaseOfferManager::UpdatePostGameTracking() {
    for (const char* const offerType : {Type::PostGameLowHard, Type::PostGameLowSoft, Type::PostGameHelp})
        UserState.UpdateValue(offerType, StateKey_FrequencyCount,
                              UserState.GetCount(offerType, StateKey_FrequencyCount) + 1);
    if (HasWonLastMatch())
        UserState.UpdateValue(Type::PostGameHelp, StateKey_FrequencyCount, 0);
    UserState.SaveState();
}

Popup* PurchaseOfferManager::ShowOffer(const std::string& offerType) {
    const bool isValid = HasValidOffer(offerType);
    UserState.SaveState();
    if (!isValid)
        return nullptr;

    const PurchaseCatalog& catalog = GetOffer(offerType)->Catalog;
    Popup& popup = offerType == Type::PostLoadStarter ? ShowPopup<PopupOfferStarter>(offerType, catalog)
                   : IsLowFunds(offerType)            ? ShowPopup<PopupOfferLowFunds>(offerType, catalog)
                   : catalog.purchaseItems.size() > 1 ? ShowPopup<PopupOfferMultiple>(offerType, catalog)
                                                      : ShowPopup<PopupOfferItem>(offerType, catalog);
    const PurchaseItem& first = catalog.purchaseItems.front();
    BingoService::Analytics->SpecialOfferShown(first.sku, first.priceInLocalCurrency);
    return &popup;
}

// --- Buying ---

void PurchaseOfferManager::BeginPurchase(const std::string& offerType, const PurchaseCatalog& catalog,
                                         const PurchaseItem& item) {
    SetPendingPurchase(offerType, catalog.name, item.sku);
    BingoService::Purchasing->BeginIap(item);
}

bool PurchaseOfferManager::HasPendingPurchase(std::string_view sku) const {
    return !sku.empty() && UserState.GetText(StateKey_Purchase, StateKey_PurchaseSku) == sku;
}

void PurchaseOfferManager::SetPendingPurchase(const std::string& offerType, const std::string& catalogName,
                                              const std::string& sku) {
    UserState.UpdateValue(StateKey_Purchase, StateKey_PurchaseOfferType, offerType);
    UserState.UpdateValue(StateKey_Purchase, StateKey_PurchaseCatalog, catalogName);
    UserState.UpdateValue(StateKey_Purchase, StateKey_PurchaseSku, sku);
    UserState.SaveState();
}

void PurchaseOfferManager::CountPurchase(const Transaction& purchase) {
    const std::string offerType = UserState.GetText(StateKey_Purchase, StateKey_PurchaseOfferType);
    const std::string catalogName = UserState.GetText(StateKey_Purchase, StateKey_PurchaseCatalog);
    const PurchaseOfferCatalog* const offer = GetOffer(offerType);
    if (!HasPendingPurchase(purchase.id) || !offer || offer->Catalog.name != catalogName)
        return;
    // A receipt that the platform delivers again after a restart may lack a catalog. The product is enough.
    if (purchase.item && !purchase.item->catalog.empty() && purchase.item->catalog != catalogName)
        return;
    // Counted once it has arrived, which a cancelled payment may still do: perhaps it waits for a parent.
    if (purchase.IsStillToArrive() || purchase.result == Transaction::Result::CANCELLED)
        return;

    if (purchase.result == Transaction::Result::SUCCESS || purchase.HasArrivedBefore()) {
        const int count = UserState.GetCount(offerType, StateKey_PurchaseCount) + 1;
        UserState.UpdateValue(offerType, StateKey_PurchaseCount, count);
        if (count >= ReadWholeNumber(offer->CatalogOfferData()["maxPurchaseCount"]).value_or(INT32_MAX))
            MarkOfferExpired(catalogName, offerType);
    }
    SetPendingPurchase("", "", "");
    _eventBus.Send(OnPurchaseOffersUpdated());
}

}  // namespace bingo
