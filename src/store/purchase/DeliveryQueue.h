#pragma once
#include "store/purchase/Transaction.h"

namespace bingo {

class CredentialStore;
class TamperProofing;

struct PendingOnPurchases {
    // By sequence number.
    Map<std::string, Transaction> pendingNotifications = XDictionary<std::string, Transaction>();
};

// Delivers the outcomes of purchases to the game, also while they are unsettled. Each is kept on disk until
// the handler returns, so it may be delivered twice if the game is killed or the handler throws: the handler
// must only show items, never credit them.
class DeliveryQueue {
  public:
    static constexpr auto PrefsKey_PendingOnPurchaseCallbacks = "IAPManagerPendingOnPurchaseNotifications";
    static constexpr auto PrefsKey_FailedOnPurchaseCallbacks = "IAPManagerFailedOnPurchaseCallbacks";
    static constexpr std::uint32_t MaxTimesToIssue = 2;  // then a transaction counts as failed for good

    DeliveryQueue(CredentialStore& receipts, const TamperProofing& signer)
        : _receipts(receipts), _signer(signer) {}

    // Loads the transactions that the last run left for this user. Before this call, new ones are ignored.
    void Open(std::string userId, TransactionHandler onPurchase);

    void HandleOnPurchaseCallback(const Transaction& transaction);  // queues it, and flushes
    void FlushPendingOnPurchaseCallbacks();                         // exceptions from the handler are logged

    // Sequence numbers, sorted as text.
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
    std::vector<std::string> _due;  // the keys that the running flush delivers
    bool _isFlushing = false;
};

}  // namespace bingo
