#include "store/purchase/IapManager.h"

#include <algorithm>

#include "app/settings/BingoPreferences.h"
#include "foundation/RoutineRunner.h"
#include "online/clients/IapClient.h"
#include "online/clients/ItemTxClient.h"
#include "player/BingoOnlineManager.h"

namespace bingo {
namespace {

using Result = Transaction::Result;

// Treats unknown results as unsettled, so that their receipts are kept.
Result ToResult(const Text& text) {
    using Said = PurchaseResult::Result;
    if (text == Said::SUCCESS)
        return Result::SUCCESS;
    const bool isRejected = text == Said::PREVIOUSLY_REDEEMED || text == Said::USED_BY_ANOTHER_USER ||
                            text == Said::WRONG_PRODUCT || text == Said::INVALID_RECEIPT;
    return isRejected ? Result::REJECTED : Result::UNKNOWN;
}

bool IsSoldForMoney(std::string_view sku) {
    return !IsItemTxSku(sku) && !IsAdvertSku(sku) && !sku.starts_with("com_fyber_");
}

std::shared_ptr<PurchaseItem> Share(const std::optional<PurchaseItem>& item) {
    return item ? std::make_shared<PurchaseItem>(*item) : nullptr;
}

}  // namespace

IapManager::IapManager(BingoPreferences& preferences, RoutineRunner& async, const Clock& time,
                       BingoOnlineManager& online, IPlatformStore& store,
                       const std::filesystem::path& dataFolder)
    : PurchaseCatalogs(online.Client, store, dataFolder),
      _preferences(preferences),
      _receipts(dataFolder / ReceiptsName),
      _async(async),
      _time(time),
      _deliveries(_receipts, online.Factory.Signer) {
    // Older versions kept these lists in the preferences, which anyone can read.
    for (const char* const key :
         {PrefsKey_PendingTransactions, _deliveries.PrefsKey_PendingOnPurchaseCallbacks,
          _deliveries.PrefsKey_FailedOnPurchaseCallbacks})
        if (preferences.Has(key) && _receipts.Set(key, preferences.Get<Text>(key)))
            preferences.Unset(key);
}

// --- The start ---

void IapManager::Initialize(const StartIapSystemResponse* start, TransactionHandler onPurchase,
                            OnComplete onComplete) {
    if (_isListening)
        return;
    if (!start)
        return onComplete ? onComplete(false) : void();

    // Load the deliveries and the unsettled transactions before the first event can overwrite them.
    TakeStart(*start, onPurchase ? onPurchase : [](const Transaction&) {}, std::move(onComplete));
    LoadPendingTransactions();
    _isListening = true;
    _listening.To(_store.OnPurchaseCompleted, {this, &IapManager::HandleOnBillerPurchaseComplete});
    _listening.To(_store.OnPurchaseCancelled, {this, &IapManager::HandleOnBillerPurchaseCancelled});
    _listening.To(_store.OnPurchaseFailed, {this, &IapManager::HandleOnBillerPurchaseFailed});
    _listening.To(_store.OnReady, {this, &IapManager::HandleOnBillerReady});

    std::vector<std::string> productIds;
    for (const PurchaseItemTxDto& item : start->purchaseItems)
        if (IsSoldForMoney(item.productId))
            productIds.push_back(item.productId);
    try {
        _store.Initialize(productIds);
    } catch (const std::exception& error) {
        LogException(error);
        HandleOnBillerReady(StoreReadyState::CriticalError);
    }
}

void IapManager::Reinitialize(const StartIapSystemResponse& start, TransactionHandler onPurchase,
                              OnComplete onComplete) {
    if (!onPurchase)
        throw std::logic_error("Cannot Re-initialize IAPManager with a null onPurchase handler.");
    _isInitialized = false;
    TakeStart(start, std::move(onPurchase), std::move(onComplete));
    ReplayEscrowOfStart();
    EndStartUp();
}

void IapManager::TakeStart(const StartIapSystemResponse& start, TransactionHandler onPurchase,
                           OnComplete onComplete) {
    _onComplete = std::move(onComplete);
    _escrowRewards = start.escrowRewards;
    _client.IapClient->Start(start);
    _deliveries.Open(LoggedInUserId(), std::move(onPurchase));
    TakeCatalogs(start);
}

// Nothing is lost if the list can't be read: the store delivers its receipts again.
void IapManager::LoadPendingTransactions() {
    const std::string* const stored = _receipts.Find(PrefsKey_PendingTransactions);
    if (!stored)
        return;
    try {
        _localTransactions = FromJson<Map<std::string, Transaction>>(*stored);
    } catch (const std::exception&) {
        const std::string aside = std::string(PrefsKey_PendingTransactions) + ".damaged";
        _receipts.Set(aside, std::string(*stored));
        _receipts.Delete(PrefsKey_PendingTransactions);
        // Omits the parser's message, which may quote a receipt.
        LogException(std::runtime_error("The list of paid purchases can't be read; kept as " + aside));
    }
}

void IapManager::HandleOnBillerReady(const StoreReadyState& state) {
    _billerReadyState = state;
    _async.Enqueue([this] { return DoPurvex(); }, [this] { EndStartUp(); },
                   [this](const std::exception& error) {
                       LogException(error);
                       EndStartUp();
                   });
}

Routine<> IapManager::DoPurvex() {
    LogUnavailableProducts();
    ReplayEscrowOfStart();
    for (const auto& [receipt, transaction] : _localTransactions)
        if (transaction.result == Result::UNKNOWN)
            VerifyTransaction(transaction);
    while (!_beingVerified.empty())
        co_await NextStep();
}

void IapManager::LogUnavailableProducts() const {
    if (_billerReadyState == StoreReadyState::CriticalError)
        return LogWarning("The platform's store has not started: nothing is sold for money");
    for (const PurchaseCatalog& catalog : GetAllPurchaseCatalogs())
        for (const PurchaseItem& item : catalog.purchaseItems)
            if (IsSoldForMoney(item.sku) && item.localizedPriceString.IsAbsent())
                LogWarning("catalog " + catalog.name + ": the platform's store doesn't know " + item.sku);
}

void IapManager::ReplayEscrowOfStart() {
    if (const auto rewards = std::exchange(_escrowRewards, nullptr))
        ProcessEscrowRewardResponse(*rewards);
}

void IapManager::EndStartUp() {
    _deliveries.FlushPendingOnPurchaseCallbacks();
    _isInitialized = true;
    if (const OnComplete onComplete = std::exchange(_onComplete, {}))
        onComplete(_billerReadyState != StoreReadyState::CriticalError);
}

// --- At the platform's store ---

void IapManager::Purchase(const PurchaseItem& item) {
    _localPendingPurvexPurchases.push_back(item);
    _preferences.Set(PrefsKey_PendingPurvexPurchases, ToJson(_localPendingPurvexPurchases));
    _store.Purchase(item.sku, "");
}

void IapManager::Purchase(const std::string& sku, const Text& catalogName) {
    if (const auto item = FindItem(catalogName.IsAbsent() ? Text(_storeCatalogName) : catalogName, sku))
        Purchase(*item);
    else
        _deliveries.HandleOnPurchaseCallback(
            CreateTransaction(PurchaseResult{.productId = sku}, Result::FAILED));
}

void IapManager::RestorePurchases() {
    _store.RestoreTransactions();
}

void IapManager::RetryPendingTransactions() {
    for (const auto& [receipt, transaction] : _localTransactions)
        if (_isInitialized && !_beingVerified.contains(receipt)) {
            _beingRetried.insert(receipt);
            VerifyTransaction(transaction);
        }
}

bool IapManager::IsUnsettled(const Text& sku) const {
    return std::ranges::any_of(_localTransactions,
                               [&](const auto& entry) { return entry.Value().id == sku; });
}

void IapManager::HandleOnBillerPurchaseComplete(const StoreProduct& product, const std::string& receipt) {
    if (!_localTransactions.Find(receipt)) {
        Transaction transaction = CreateTransaction(product, Result::UNKNOWN);
        transaction.receipt = receipt;
        AddOrUpdateTransaction(transaction);
    }
    VerifyTransaction(_localTransactions[receipt]);
}

void IapManager::HandleOnBillerPurchaseCancelled(const StoreProduct& product) {
    _deliveries.HandleOnPurchaseCallback(CreateTransaction(product, Result::CANCELLED));
}

void IapManager::HandleOnBillerPurchaseFailed(const StoreProduct& product) {
    _deliveries.HandleOnPurchaseCallback(CreateTransaction(product, Result::FAILED));
}

// --- Transactions ---

Transaction IapManager::CreateTransaction(const StoreProduct& product, Result result) {
    const std::shared_ptr<PurchaseItem> item = Share(TakeItem(product.Id));
    return {.id = product.Id,
            .sku = product.LocalId,
            .price = float(product.Price),
            .currency = product.IsoCurrencyCode,
            .item = item,
            .result = result,
            .receipt = {},
            .cookie = item ? item->cookie : Text(),
            .sequence = TakeSequence(),
            .numberOfTimesIssued = 0};
}

Transaction IapManager::CreateTransaction(const PurchaseResult& purchase, Result result) {
    return {.id = purchase.productId,
            .sku = purchase.productId,
            .price = purchase.price,
            .currency = purchase.currencyType,
            .result = result,
            .receipt = purchase.receipt,
            .sequence = TakeSequence(),
            .numberOfTimesIssued = 0};
}

std::uint32_t IapManager::NextSequence() const {
    return std::uint32_t(_preferences.Get<int>(PrefsKey_LastTransactionSequence));
}

std::uint32_t IapManager::TakeSequence() {
    const std::uint32_t sequence = NextSequence();
    _preferences.Set(PrefsKey_LastTransactionSequence, int(sequence + 1));
    return sequence;
}

// Returns the item whose purchase was begun. For a purchase of an earlier run, searches the catalogs.
std::optional<PurchaseItem> IapManager::TakeItem(const std::string& sku) {
    List<PurchaseItem>& begun = _localPendingPurvexPurchases;
    if (const auto found = std::ranges::find(begun, Text(sku), &PurchaseItem::sku); found != begun.end()) {
        const PurchaseItem item = *found;
        begun.erase(found);
        _preferences.Set(PrefsKey_PendingPurvexPurchases, ToJson(begun));
        return item;
    }
    const std::vector<std::string> names = GetAllCatalogNames();
    for (auto name = names.rbegin(); name != names.rend(); ++name)
        if (std::optional<PurchaseItem> item = FindItem(*name, sku))
            return item;
    return GetUncatalogedPurchaseItemBySKU(sku);
}

void IapManager::AddOrUpdateTransaction(const Transaction& transaction) {
    if (transaction.receipt.IsAbsent())
        return;
    if (transaction.result == Result::UNKNOWN)
        _localTransactions[transaction.receipt] = transaction;
    else
        _localTransactions.Remove(transaction.receipt);
    _receipts.Set(PrefsKey_PendingTransactions, ToJson(_localTransactions));
}

// --- At the services ---

// Ignores a receipt that is already being verified: at startup, it may come from both the saved list and the
// platform's store.
void IapManager::VerifyTransaction(const Transaction& transaction) {
    if (!_beingVerified.insert(transaction.receipt).second)
        return;
    _async.Enqueue([this, transaction] { return RequestVerification(transaction); }, {},
                   [this, transaction](const std::exception& error) {
                       LogException(error);
                       EndVerification(transaction, nullptr);
                   });
}

Routine<> IapManager::RequestVerification(Transaction transaction) {
    for (const double due = _time.RealTime() + VerificationDelaySeconds; _time.RealTime() < due;)
        co_await NextStep();

    const PurchaseRequest request{transaction.sku, transaction.receipt, transaction.price,
                                  transaction.currency, transaction.cookie};
    _client.IapClient->VerifyPurchase(ClientType(), {request})
        .WithSuccessHandler([this, transaction](const VerifyPurchaseResponse& response) {
            EndVerification(transaction, response.results.empty() ? nullptr : &response.results.front());
        })
        .WithFailureHandler([this, transaction](const RequestInfo&) {
            EndVerification(transaction, nullptr);
            return false;
        })
        .Execute();
}

// Without a verdict the transaction stays listed and unfinished until a retry, a restore or the next start.
void IapManager::EndVerification(Transaction transaction, const PurchaseResult* verdict) {
    _beingVerified.erase(transaction.receipt);
    if (verdict)
        Settle(transaction, *verdict);
    if (_beingRetried.erase(transaction.receipt) && transaction.IsStillToArrive())
        return;
    _deliveries.HandleOnPurchaseCallback(transaction);
}

void IapManager::Settle(Transaction& transaction, const PurchaseResult& verdict) {
    transaction.itemTxOutput = verdict.itemTxOutput;
    transaction.zeltaResult = verdict.result;
    transaction.purchaseResult = std::make_shared<PurchaseResult>(verdict);
    transaction.result = ToResult(verdict.result);

    if (verdict.itemTxOutput)  // a listener that throws mustn't prevent the rest
        Guard([&] { _client.ItemTxClient->UpdateUserCache(*verdict.itemTxOutput); });
    AddOrUpdateTransaction(transaction);
    if (transaction.result != Result::UNKNOWN)
        Guard([&] { _store.Finish(transaction.receipt); });
    if (verdict.PurchaseItemTxDTO)
        UpdateCatalogWithPurchaseItemTxDto(*verdict.PurchaseItemTxDTO);
}

// --- Escrow ---

void IapManager::ClaimAllEscrowRewards(std::function<void(const ClaimEscrowRewardsResponse&)> onSuccess,
                                       std::function<void(ApplicationCode)> onFailure) {
    _client.IapClient->ClaimAllEscrowRewards()
        .WithSuccessHandler([this, onSuccess](const ClaimEscrowRewardsResponse& response) {
            Guard([&] { ProcessEscrowRewardResponse(response); });
            if (onSuccess)
                onSuccess(response);
        })
        .WithFailureHandler([onFailure](const RequestInfo& failure) {
            if (onFailure)
                onFailure(failure.Code);
            return true;
        })
        .Execute();
}

void IapManager::ProcessEscrowRewardResponse(const ClaimEscrowRewardsResponse& response) {
    for (const VerifyPurchaseResponse& reward : response.verifiedRewards)
        for (const PurchaseResult& verdict : reward.results) {
            const std::optional<PurchaseItem> item = FindItem(_storeCatalogName, verdict.productId);
            Transaction transaction = CreateTransaction(verdict, Result::SUCCESS);
            transaction.item = Share(item ? item : GetUncatalogedPurchaseItemBySKU(verdict.productId));
            Settle(transaction, verdict);
            _deliveries.HandleOnPurchaseCallback(transaction);
        }
}

}  // namespace bingo
