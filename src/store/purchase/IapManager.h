#pragma once
#include <set>

#include "foundation/Listening.h"
#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"
#include "platform/sdk/PlatformStore.h"
#include "platform/system/CredentialStore.h"
#include "store/purchase/DeliveryQueue.h"
#include "store/purchase/PurchaseCatalogs.h"

namespace bingo {

class BingoOnlineManager;
class BingoPreferences;
class Clock;
class RoutineRunner;

// Purchases for money, from the platform's store to the services and on to the game:
//
//     paid -> listed -> verified -> items applied -> unlisted -> finished -> queued -> delivered
//
// The services credit each receipt once, and the store delivers it again until it is finished, so the game
// may be killed at any arrow. Shows nothing itself: screens buy with ServicePurchasing::BeginIap.
class IapManager : public PurchaseCatalogs {
  public:
    static constexpr auto PrefsKey_PendingTransactions = "IAPManagerPendingTransactions";
    static constexpr auto PrefsKey_LastTransactionSequence = "IAPManagerLastTransactionSequence";
    static constexpr auto PrefsKey_PendingPurvexPurchases = "IAPManagerPendingPurvexPurchases";
    static constexpr double VerificationDelaySeconds = 0.5;
    // A private file in the data folder, since anyone could redeem a receipt.
    static constexpr auto ReceiptsName = "receipts";

    IapManager(BingoPreferences& preferences, RoutineRunner& async, const Clock& time,
               BingoOnlineManager& online, IPlatformStore& store, const std::filesystem::path& dataFolder);

    // Starts the platform's store and delivers everything left by the last run, then calls `onComplete`: with
    // false if `start` is null or the store had a critical error. Once the store was started, further calls
    // do nothing.
    using OnComplete = std::function<void(bool success)>;
    void Initialize(const StartIapSystemResponse* start, TransactionHandler onPurchase,
                    OnComplete onComplete);
    // Call this after a login with another account. The platform's store keeps running.
    void Reinitialize(const StartIapSystemResponse& start, TransactionHandler onPurchase,
                      OnComplete onComplete);
    bool IsInitialized() const { return _isInitialized; }
    StoreReadyState BillerReadyState() const { return _billerReadyState; }

    // Each purchase passes its transaction to `onPurchase`. If the result is still UNKNOWN, the transaction
    // is passed again once settled.
    void Purchase(const PurchaseItem& item);
    void Purchase(const std::string& sku, const Text& catalogName);  // absent: the default catalog
    void RestorePurchases();          // retries unsettled purchases, and reports the outcome of each
    void RetryPendingTransactions();  // retries unsettled purchases, and reports only those that get settled

    // Claims the rewards of watched adverts. They are delivered before `onSuccess` is called.
    void ClaimAllEscrowRewards(std::function<void(const ClaimEscrowRewardsResponse&)> onSuccess,
                               std::function<void(ApplicationCode)> onFailure);
    void ProcessEscrowRewardResponse(const ClaimEscrowRewardsResponse& response);
    bool HasUnpaidAdvert = false;  // its reward couldn't be claimed, and CatchUp tries again

    bool IsVerifying() const { return !_beingVerified.empty(); }
    bool IsUnsettled(const Text& sku) const;  // paid, but not yet settled by the services
    std::uint32_t NextSequence() const;       // the number of the next transaction, counted across all runs

    const DeliveryQueue& Deliveries() const { return _deliveries; }

  private:
    void TakeStart(const StartIapSystemResponse& start, TransactionHandler onPurchase, OnComplete onComplete);
    void LoadPendingTransactions();
    void HandleOnBillerReady(const StoreReadyState& state);
    Routine<> DoPurvex();
    void LogUnavailableProducts() const;
    void ReplayEscrowOfStart();
    void EndStartUp();

    void HandleOnBillerPurchaseComplete(const StoreProduct& product, const std::string& receipt);
    void HandleOnBillerPurchaseCancelled(const StoreProduct& product);
    void HandleOnBillerPurchaseFailed(const StoreProduct& product);
    Transaction CreateTransaction(const StoreProduct& product, Transaction::Result result);
    Transaction CreateTransaction(const PurchaseResult& purchase, Transaction::Result result);
    std::uint32_t TakeSequence();
    std::optional<PurchaseItem> TakeItem(const std::string& sku);

    void VerifyTransaction(const Transaction& transaction);
    Routine<> RequestVerification(Transaction transaction);
    void EndVerification(Transaction transaction, const PurchaseResult* verdict);
    void Settle(Transaction& transaction, const PurchaseResult& verdict);
    void AddOrUpdateTransaction(const Transaction& transaction);

    BingoPreferences& _preferences;
    CredentialStore _receipts;
    RoutineRunner& _async;
    const Clock& _time;
    DeliveryQueue _deliveries;

    OnComplete _onComplete;
    std::shared_ptr<ClaimEscrowRewardsResponse> _escrowRewards;  // from the start response, until replayed
    bool _isListening = false;
    bool _isInitialized = false;
    StoreReadyState _billerReadyState = StoreReadyState::Ready;

    List<PurchaseItem> _localPendingPurvexPurchases;  // begun, but without an outcome
    // Unsettled transactions by receipt.
    Map<std::string, Transaction> _localTransactions = XDictionary<std::string, Transaction>();
    std::set<std::string> _beingVerified;  // receipts
    std::set<std::string> _beingRetried;   // those of _beingVerified that are retries
    Listening _listening;
};

}  // namespace bingo
