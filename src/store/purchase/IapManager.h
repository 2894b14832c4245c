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
//     paid -> listed -> verified -> goods applied -> unlisted -> finished -> queued -> delivered
//
// The services credit a receipt once, and the store keeps bringing it until it is finished. So the game may
// be killed at any arrow. It shows nothing: screens buy with ServicePurchasing::BeginIap.
class IapManager : public PurchaseCatalogs {
  public:
    static constexpr auto PrefsKey_PendingTransactions = "IAPManagerPendingTransactions";
    static constexpr auto PrefsKey_LastTransactionSequence = "IAPManagerLastTransactionSequence";
    static constexpr auto PrefsKey_PendingPurvexPurchases = "IAPManagerPendingPurvexPurchases";
    static constexpr double VerificationDelaySeconds = 0.5;
    static constexpr auto ReceiptsName = "receipts";  // in the data folder. Whoever has one has its goods

    IapManager(BingoPreferences& preferences, RoutineRunner& async, const Clock& time,
               BingoOnlineManager& online, IPlatformStore& store, const std::filesystem::path& dataFolder);

    // `onComplete` is told once the store is ready and all that the last run has left is delivered: false
    // without an answer, or after a critical error of the store.
    using OnComplete = std::function<void(bool success)>;
    void Initialize(const StartIapSystemResponse* start, TransactionHandler onPurchase,
                    OnComplete onComplete);
    // After a login as somebody else. The store stays as it is.
    void Reinitialize(const StartIapSystemResponse& start, TransactionHandler onPurchase,
                      OnComplete onComplete);
    bool IsInitialized() const { return _isInitialized; }
    StoreReadyState BillerReadyState() const { return _billerReadyState; }

    // Each ends in one transaction for `onPurchase`.
    void Purchase(const PurchaseItem& item);
    void Purchase(const std::string& sku, const Text& catalogName);  // absent: the default catalog
    void RestorePurchases();          // what was paid and never settled takes the road again
    void RetryPendingTransactions();  // the same unasked: so he hears only of those that are settled

    // What adverts have paid. The rewards are delivered before `onSuccess` is told.
    void ClaimAllEscrowRewards(std::function<void(const ClaimEscrowRewardsResponse&)> onSuccess,
                               std::function<void(ApplicationCode)> onFailure);
    void ProcessEscrowRewardResponse(const ClaimEscrowRewardsResponse& response);

    bool IsVerifying() const { return !_beingVerified.empty(); }
    bool IsUnsettled(const Text& sku) const;  // paid, and the services have not said what becomes of it
    bool HasUnsettled() const { return !_localTransactions.empty(); }
    std::uint32_t NextSequence() const;  // of the next transaction; those of all runs are counted

    const DeliveryQueue& Deliveries() const { return _deliveries; }

  private:
    void TakeStart(const StartIapSystemResponse& start, TransactionHandler onPurchase, OnComplete onComplete);
    void LoadPendingTransactions();
    void HandleOnBillerReady(const StoreReadyState& state);
    Routine<> DoPurvex();
    void LogWhatIsNotSold() const;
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
    Routine<> AskServices(Transaction transaction);
    void EndVerification(Transaction transaction, const PurchaseResult* verdict);
    void Settle(Transaction& transaction, const PurchaseResult& verdict);
    void AddOrUpdateTransaction(const Transaction& transaction);

    BingoPreferences& _preferences;
    CredentialStore _receipts;
    RoutineRunner& _async;
    const Clock& _time;
    DeliveryQueue _deliveries;

    OnComplete _onComplete;
    std::shared_ptr<ClaimEscrowRewardsResponse> _escrowRewards;  // of the start, until they are replayed
    bool _isListening = false;
    bool _isInitialized = false;
    StoreReadyState _billerReadyState = StoreReadyState::Ready;

    List<PurchaseItem> _localPendingPurvexPurchases;  // begun, and without an outcome
    // Unsettled, by receipt.
    Map<std::string, Transaction> _localTransactions = XDictionary<std::string, Transaction>();
    std::set<std::string> _beingVerified;  // receipts
    std::set<std::string> _beingRetried;   // of those
    Listening _listening;
};

}  // namespace bingo
