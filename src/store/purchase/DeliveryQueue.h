#pragma once
#include "store/purchase/Transaction.h"

namespace bingo {

class CredentialStore;
class TamperProofing;

struct PendingOnPurchases {
    // By sequence.
    Map<std::string, Transaction> pendingNotifications = XDictionary<std::string, Transaction>();
};

// Hands finished transactions to the game. Each stays on the disk until the handler has returned, so after a
// kill it may come twice: the handler shows goods, and never credits them.
class DeliveryQueue {
  public:
    static constexpr auto PrefsKey_PendingOnPurchaseCallbacks = "IAPManagerPendingOnPurchaseNotifications";
    static constexpr auto PrefsKey_FailedOnPurchaseCallbacks = "IAPManagerFailedOnPurchaseCallbacks";
    static constexpr std::uint32_t MaxTimesToIssue = 2;  // then it joins the failed ones, for good

    DeliveryQueue(CredentialStore& receipts, const TamperProofing& signer)
        : _receipts(receipts), _signer(signer) {}

    // Takes up what the last run has left for this user. Before that, transactions are ignored.
    void Open(std::string userId, TransactionHandler onPurchase);

    void HandleOnPurchaseCallback(const Transaction& transaction);  // queues it, and flushes
    void FlushPendingOnPurchaseCallbacks();                         // what the handler throws is logged

    // For inspection, sorted as texts.
    std::vector<std::string> PendingKeys() const;
    std::vector<std::string> FailedKeys() const;

  private:
    void Deliver(const std::string& key);
    bool TryLoad(const char* key, PendingOnPurchases& list) const;
    PendingOnPurchases LoadFailed() const;
    void Save();

    CredentialStore& _receipts;
    const TamperProofing& _signer;
    std::string _userId;
    TransactionHandler _onPurchase;
    PendingOnPurchases _queue;
    std::vector<std::string> _due;  // the keys that the running flush has still to deliver
    bool _isFlushing = false;
};

}  // namespace bingo
