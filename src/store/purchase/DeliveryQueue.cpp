#include "store/purchase/DeliveryQueue.h"

#include <algorithm>

#include "foundation/Guard.h"
#include "online/request/TamperProofing.h"
#include "platform/system/CredentialStore.h"

namespace bingo {

FIELDS(PendingOnPurchases, pendingNotifications)

namespace {

std::vector<std::string> SortedKeys(const PendingOnPurchases& list) {
    std::vector<std::string> keys;
    for (const auto& [key, transaction] : list.pendingNotifications)
        keys.push_back(key);
    std::ranges::sort(keys);
    return keys;
}

}  // namespace

void DeliveryQueue::Open(std::string userId, TransactionHandler onPurchase) {
    _userId = std::move(userId);
    _onPurchase = std::move(onPurchase);
    if (!TryLoad(PrefsKey_PendingOnPurchaseCallbacks, _queue))
        _queue = {};
}

bool DeliveryQueue::TryLoad(const char* key, PendingOnPurchases& list) const {
    const std::string* const stored = _receipts.Find(key);
    return stored && _signer.TryRecover(*stored, _userId, list);
}

void DeliveryQueue::HandleOnPurchaseCallback(const Transaction& transaction) {
    if (!_onPurchase)
        return;
    const std::string key = std::to_string(transaction.sequence);
    _queue.pendingNotifications[key] = transaction;
    Save();
    if (_isFlushing)
        _due.push_back(key);
    else
        FlushPendingOnPurchaseCallbacks();
}

void DeliveryQueue::FlushPendingOnPurchaseCallbacks() {
    if (std::exchange(_isFlushing, true))
        return;
    _due = PendingKeys();
    for (std::size_t i = 0; i < _due.size(); ++i)
        Guard([this, key = _due[i]] { Deliver(key); });
    _isFlushing = false;
}

void DeliveryQueue::Deliver(const std::string& key) {
    Transaction* const queued = _queue.pendingNotifications.Find(key);
    if (!queued)
        return;
    ++queued->numberOfTimesIssued;
    Save();  // an attempt that crashes the game counts too

    const Transaction transaction = *queued;  // a copy, since the handler may queue more
    if (transaction.numberOfTimesIssued > MaxTimesToIssue) {
        PendingOnPurchases failed = LoadFailed();
        failed.pendingNotifications[key] = transaction;
        _receipts.Set(PrefsKey_FailedOnPurchaseCallbacks, _signer.Sign(failed, _userId));
    } else {
        _onPurchase(transaction);
    }
    _queue.pendingNotifications.Remove(key);
    Save();
}

std::vector<std::string> DeliveryQueue::PendingKeys() const {
    return SortedKeys(_queue);
}

std::vector<std::string> DeliveryQueue::FailedKeys() const {
    return SortedKeys(LoadFailed());
}

// Accepts any signature, because nothing is delivered from this list.
PendingOnPurchases DeliveryQueue::LoadFailed() const {
    PendingOnPurchases failed;
    TryLoad(PrefsKey_FailedOnPurchaseCallbacks, failed);
    return failed;
}

void DeliveryQueue::Save() {
    _receipts.Set(PrefsKey_PendingOnPurchaseCallbacks, _signer.Sign(_queue, _userId));
}

}  // namespace bingo
