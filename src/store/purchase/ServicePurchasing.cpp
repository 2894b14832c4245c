#include "store/purchase/ServicePurchasing.h"

#include <algorithm>

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/BingoFacebookAnalytics.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/AppStateController.h"
#include "app/Events.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/Reply.h"
#include "online/clients/AccountClient.h"
#include "online/clients/IapClient.h"
#include "online/records/BnCommon.h"
#include "player/AwaitResponse.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/PurchaseFlows.h"
#include "store/screen/PopupStore.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

using Result = Transaction::Result;

Value GetMeta(std::string_view catalogName) {
    const std::optional<PurchaseCatalog> catalog = BingoService::IapManager->GetPurchaseCatalog(catalogName);
    return catalog ? catalog->ReadMeta() : Value();
}

void Report(const Transaction& transaction) {
    const AnalyticsPurchase purchase{
        // A receipt comes again if the response to it was lost, or the game was killed before it could finish
        // the purchase. Either way, this success is still unreported.
        .IsSuccess = transaction.result == Result::SUCCESS || transaction.HasArrivedBefore() ||
                     transaction.HasArrivedElsewhere(),
        .Sku = transaction.id,
        .Price = transaction.price,
        .Currency = transaction.currency,
        .PriceInUsd = transaction.purchaseResult ? transaction.purchaseResult->priceInUSD() : 0,
        .IsSpecialOffer = BingoService::OfferManager->HasPendingPurchase(transaction.id),
        .ItemSku = transaction.item ? transaction.item->sku : "",
        .ItemTxId = transaction.item ? transaction.item->itemTx_id : 0};
    BingoService::Analytics->HandlePurchase(purchase);
    if (transaction.id.starts_with(BnPurchaseSkuBundle::External))
        BingoService::FacebookAnalytics->HandlePurchase(purchase);
}

Routine<> ShowGoods(std::int64_t itemTxId) {
    for (const ItemTxParamDto& line : BingoService::InventoryTools->GetListOfEarnedTxParamsByTxId(itemTxId)) {
        if (!ServicePurchasing::IsValidPurchasableCurrency(line.in_ItemDef_id))
            continue;
        Ref<Popup> popup;
        if (!AppStateController::IsCurrentState(AppStateName::GamePlay))
            popup = &BingoPopup::Show<PopupPurchaseSuccess>(
                [&](PopupPurchaseSuccess& it) { it.Setup(line.in_ItemDef_id, line.outChangeQuantity); });
        const bool isTreats = line.in_ItemDef_id == BnItemDefId::TREATS;
        BingoService::Analytics->OnCurrencyChanged(isTreats ? CurrencyChange::TREAT_PURCHASE
                                                            : CurrencyChange::DIAMOND_PURCHASE);
        co_await BingoFlowTools::WaitWhilePushed(popup);
        co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.25);
    }
}

Routine<> ShowFailure(Transaction transaction) {
    const bool mayBePaid = transaction.IsStillToArrive() || transaction.HasArrivedBefore() ||
                           transaction.HasArrivedElsewhere() || transaction.IsInDoubt();
    const Ref<Popup> popup = &BingoPopup::Show<PopupPurchaseFailure>(
        [&](PopupPurchaseFailure& it) { it.Setup(transaction, /*allowRetry=*/!mayBePaid); });

    // The response that granted the items may have been lost, so reload the inventory.
    if (transaction.HasArrivedBefore())
        co_await BingoService::Online->SyncUserState();
    else if (transaction.IsInDoubt())
        // Not awaited, or a match couldn't end until the services respond.
        BingoService::Online->SyncUserState();
    co_await BingoFlowTools::WaitWhilePushed(popup);
}

}  // namespace

ServicePurchasing::ServicePurchasing() {
    _listening.To(BingoService::EventBus->Of<ServiceTime::OnTimeUpdated>(), {this, &ServicePurchasing::Tick});
}

// --- The start ---

void ServicePurchasing::Init(std::vector<std::string> otherCatalogNames) {
    _otherCatalogNames = std::move(otherCatalogNames);
    if (++_refreshesDue == 1)
        StartRefresh();
}

void ServicePurchasing::RetryInit() {
    if (!_iapManagerInitialized && !IsWorking())
        Init(_otherCatalogNames);
}

void ServicePurchasing::StartRefresh() {
    const auto end = [this] {
        _isInitialized = true;
        if (--_refreshesDue > 0)
            StartRefresh();
    };
    BingoService::Async->Enqueue([this] { return RefreshService(); }, end,
                                 [this, end](const std::exception& error) {
                                     // The store retries whenever it is shown, also when an error above it
                                     // has been closed. If that showed another, nobody could leave it.
                                     _isInitialized ? LogException(error)
                                                    : BingoFlowTools::LogAndShowException(error);
                                     end();
                                 });
}

Routine<> ServicePurchasing::WaitWhileWorking() const {
    while (IsWorking())
        co_await NextStep();
}

Routine<> ServicePurchasing::RefreshService() {
    const std::string userId = BingoService::IapManager->LoggedInUserId();
    if (std::exchange(_userId, userId) != userId) {
        _isInitialized = _isAvailable = _iapManagerInitialized = _storeSaleEnabled = false;
        _saleStart = _saleEnd = std::nullopt;
        _processedLocalTransactions.clear();
    }

    BingoService::OfferManager->Init(userId);

    const std::vector<std::string> catalogs = GetCatalogsToLoad();
    co_await (_iapManagerInitialized ? RefreshIapSystem(catalogs) : InitIapSystem(catalogs));

    if (_isAvailable) {
        BingoService::OfferManager->UpdateCatalogs();
        for (const Transaction& transaction : _processedLocalTransactions)  // these came before the catalogs
            BingoService::OfferManager->CountPurchase(transaction);
    }
    if (!IsValidCatalogName(_hard.Primary))
        _hard.Primary = _hard.Default;
    if (_iapManagerInitialized)
        RefreshActiveCatalogs();
}

std::vector<std::string> ServicePurchasing::GetCatalogsToLoad() {
    const IConfigProvider& config = *BingoService::Config;
    for (const auto& [shelf, key] :
         {std::pair(&_hard, "Catalog_StoreHard"), std::pair(&_soft, "Catalog_StoreSoft")}) {
        shelf->Default = config.QueryAsJson<std::string>(key + std::string("Default"), "");
        shelf->Primary = config.QueryAsJson(key + std::string("Primary"), shelf->Default);
        shelf->Sale = config.QueryAsJson<std::string>(key + std::string("Sale"), "");
    }
    std::vector names{_hard.Default, _soft.Default, _hard.Primary, _soft.Primary, _hard.Sale, _soft.Sale};
    names.insert(names.end(), _otherCatalogNames.begin(), _otherCatalogNames.end());
    BingoService::OfferManager->RefreshCatalogNames();
    for (const std::string& name : BingoService::OfferManager->OfferCatalogNames().Values())
        names.push_back(name);
    std::erase(names, "");
    return names;
}

Routine<> ServicePurchasing::InitIapSystem(std::vector<std::string> catalogsToLoad) {
    IapManager& manager = *BingoService::IapManager;
    const auto start = co_await AwaitResponse(BingoService::Online->Client.IapClient->Start(
        manager.GetStartIapSystemRequest(_hard.Default, catalogsToLoad, "")));
    if (!start) {
        LogWarning("The store's catalogs couldn't be loaded: nothing is for sale until they are");
        co_return;
    }

    BingoService::Fyber->SetWatchedToday(BingoService::Online->Client.IapClient->WatchAdCount());

    const Reply<bool> isAvailable;
    const auto onPurchase = std::bind_front(&ServicePurchasing::HandleOnIapComplete, this);
    if (manager.IsInitialized())
        manager.Reinitialize(*start, onPurchase, isAvailable);
    else
        manager.Initialize(&*start, onPurchase, isAvailable);
    _isAvailable = co_await isAvailable.Wait();
    _iapManagerInitialized = true;
}

Routine<> ServicePurchasing::RefreshIapSystem(std::vector<std::string> catalogsToLoad) {
    const std::vector<std::string> held = BingoService::IapManager->GetAllCatalogNames();
    if (std::ranges::all_of(catalogsToLoad,
                            [&](const std::string& name) { return std::ranges::count(held, name) > 0; }))
        co_return;
    const Reply<bool> hasEnded;
    BingoService::IapManager->RefreshCatalogs(catalogsToLoad, hasEnded.With(true), hasEnded.With(true));
    co_await hasEnded.Wait();
}

// --- The sale ---

void ServicePurchasing::RefreshActiveCatalogs() {
    _storeSaleEnabled = false;
    _saleStart = _saleEnd = std::nullopt;
    for (Shelf* const shelf : {&_hard, &_soft}) {
        const bool isOnSale = CheckSaleStatus(shelf->Sale);
        _storeSaleEnabled |= isOnSale;
        shelf->Current = isOnSale ? shelf->Sale : shelf->Primary;
        shelf->Meta = GetMeta(shelf->Current);
    }
    BingoService::EventBus->Send(OnStoreCatalogsChanged());
}

// Returns whether the sale is on: always without dates, never with only one of them. The sale of treats takes
// over missing dates from that of diamonds.
bool ServicePurchasing::CheckSaleStatus(const std::string& saleCatalogName) {
    if (saleCatalogName.empty())
        return false;
    const Value meta = GetMeta(saleCatalogName);
    if (Date start; DateFromText(meta["store"]["saleStartDate"].ValueOr(""), start))
        _saleStart = start;
    if (Date end; DateFromText(meta["store"]["saleEndDate"].ValueOr(""), end))
        _saleEnd = end;
    return (!_saleStart && !_saleEnd) || IsSaleOpen();
}

bool ServicePurchasing::IsSaleOpen() const {
    const Date now = BingoService::Application->Time.ServerNow();
    return _saleStart && _saleEnd && *_saleStart <= now && now <= *_saleEnd;
}

void ServicePurchasing::Tick(const ServiceTime::OnTimeUpdated&) {
    const bool isOpen = IsSaleOpen();
    if (IsWorking() || !_saleStart || !_saleEnd || isOpen == _storeSaleEnabled)
        return;
    RefreshActiveCatalogs();
    _storeSaleEnabled = isOpen;
}

// --- Queries ---

bool ServicePurchasing::IsValidCatalogName(std::string_view name) const {
    return _iapManagerInitialized && _isAvailable && !name.empty() &&
           BingoService::IapManager->GetPurchaseCatalog(name);
}

bool ServicePurchasing::HasSufficientFunds(const PurchaseItem& item) const {
    const auto cost = BingoService::InventoryTools->GetUsedItemTxParamByTxId(item.itemTx_id);
    return !cost || cost->in_ItemDef_id != BnItemDefId::SOFT_CURRENCY || HasSufficientFunds(item.itemTx_id);
}

bool ServicePurchasing::HasSufficientFunds(std::int64_t itemTxId) const {
    const auto cost = BingoService::InventoryTools->GetUsedItemTxParamByTxId(itemTxId);
    return !cost ||
           BingoService::Inventory->HasQuantity(cost->in_ItemDef_id, std::llabs(cost->inMinQuantity));
}

bool ServicePurchasing::IsValidPurchasableCurrency(std::int64_t itemDefId) {
    return itemDefId == BnItemDefId::SOFT_CURRENCY || itemDefId == BnItemDefId::TREATS;
}

// --- A purchase ---

void ServicePurchasing::BeginIap(const PurchaseItem& item, TransactionHandler handler) {
    if (!_iapManagerInitialized || _begun)
        return;
    if (!_waiting)  // the purchase before may have left its popup open
        _waiting.emplace();
    _begun = BegunPurchase{item.sku, BingoService::IapManager->NextSequence(), std::move(handler)};
    _transactionInProgress = true;
    BingoFlowTools::StartRoutine([this, item] { return DoIap(item); }, BingoFlowTools::AfterError::Stay);
}

Routine<> ServicePurchasing::DoIap(PurchaseItem item) {
    BingoFlowDoIap flow{item, std::bind_front(&ServicePurchasing::HandleOnIapComplete, this)};
    try {
        co_await flow.Do();
    } catch (const std::exception& error) {
        if (flow.HasStarted) {  // an outcome may still arrive, and is shown then
            _begun.reset();
            _transactionInProgress = false;
            _waiting.reset();
            BingoFlowTools::LogAndShowException(error);
        } else {
            LogException(error);
            HandleOnIapComplete(BingoFlowDoIap::CreateTransaction(item, nullptr));
        }
    }
}

void ServicePurchasing::HandleOnIapComplete(const Transaction& transaction) {
    const bool isBegun = _begun && _begun->Sku == transaction.id && transaction.sequence >= _begun->Sequence;
    if (IsAdvertSku(transaction.sku) && !isBegun)
        return;
    if (!transaction.IsStillToArrive()) {
        Guard([&] { Report(transaction); });
        // Count it before the popup opens, since the player may quit while it is open.
        Guard([&] { BingoService::OfferManager->CountPurchase(transaction); });
    }
    _processedLocalTransactions.push_back(transaction);
    _lastTransactionResult = transaction.result;

    if (isBegun && _isDisplaying)  // an earlier outcome may be open below the waiting popup
        _waiting.reset();
    const bool isInMatch = AppStateController::IsCurrentState(AppStateName::GamePlay);
    // During a match, another transaction isn't shown on its own.
    if (isBegun || (_iapManagerInitialized && !isInMatch))
        BingoFlowTools::StartRoutine([this] { return DisplayProcessedTransactions(); },
                                     BingoFlowTools::AfterError::Stay);
    // An exception mustn't make the queue deliver the transaction again.
    if (const TransactionHandler handler = isBegun ? std::exchange(_begun, {})->Handler : nullptr)
        Guard([&] { handler(transaction); });
}

void ServicePurchasing::ForgetPurchases() {
    _begun.reset();
    _waiting.reset();
    _transactionInProgress = false;
    _processedLocalTransactions.clear();
}

// --- The outcome ---

Routine<> ServicePurchasing::FinishAndDisplayTransactions() {
    while (_transactionInProgress)
        co_await NextStep();
    if (_iapManagerInitialized && (HasPendingProcessedTransactions() || _isDisplaying))
        co_await DisplayProcessedTransactions();
}

// A purchase begun in the meantime keeps its waiting popup and stays in progress.
Routine<> ServicePurchasing::DisplayProcessedTransactions() {
    while (_isDisplaying)
        co_await NextStep();
    struct Turn {
        bool& IsTaken;
        ~Turn() { IsTaken = false; }
    } turn{_isDisplaying = true};
    if (!_begun)
        _waiting.reset();

    // Purchases that are still to arrive share one popup, or each start would show one for each of them.
    bool hasAnnounced = false;
    while (HasPendingProcessedTransactions()) {
        const Transaction transaction = std::move(_processedLocalTransactions.front());
        _processedLocalTransactions.pop_front();
        co_await Display(transaction, transaction.IsStillToArrive() && std::exchange(hasAnnounced, true));
    }
    _transactionInProgress = _begun.has_value();
    Guard([] { BingoService::EventBus->Send(OnInventoryUpdated()); });
}

Routine<> ServicePurchasing::Display(Transaction transaction, bool isAnnounced) {
    const bool isSuccess = transaction.result == Result::SUCCESS;
    try {
        const auto adToken = BingoService::Config->QueryAsJson<std::string>("ad.token", DefaultAdToken);
        if (transaction.sku == adToken || (isSuccess && !transaction.item))
            co_return;
        if (isSuccess)
            co_await ShowGoods(transaction.item->itemTx_id);
        else if (transaction.item && transaction.itemTxOutput && !HasSufficientFunds(*transaction.item))
            BingoPopup::ShowInsufficientFundsFromTx(transaction.item->itemTx_id);  // too few diamonds
        else if (transaction.result != Result::CANCELLED && !isAnnounced)
            co_await ShowFailure(transaction);
    } catch (const std::exception& error) {
        BingoFlowTools::LogAndShowException(error);
    }
    Guard([&] { BingoService::EventBus->Send(OnPurchaseHandledEvent{transaction}); });
}

}  // namespace bingo
