#pragma once
#include <string>
#include <vector>

#include "foundation/Event.h"

namespace bingo {

// What the platform sells. Everything is used up once it is bought, and can be bought again.
struct StoreProduct {
    std::string Id;
    std::string LocalId;  // at this platform
    std::string LocalizedPrice;
    double Price = 0;
    std::string IsoCurrencyCode;
};

enum class StoreReadyState { Ready, ReadyWithErrors, CriticalError };

// The platform's store, which takes the player's money. Its events come on the main thread, and never within
// the call that caused them.
class IPlatformStore {
  public:
    virtual ~IPlatformStore() = default;

    // It learns of no other product. OnReady follows exactly once, also when the platform never answers.
    virtual void Initialize(const std::vector<std::string>& productIds) = 0;
    Event<StoreReadyState> OnReady;
    virtual std::vector<StoreProduct> GetProducts() const = 0;  // those of them that it sells

    // Exactly one of the three events follows, also for an unknown product and after a critical error.
    virtual void Purchase(const std::string& productId, const std::string& developerPayload) = 0;
    Event<StoreProduct, std::string> OnPurchaseCompleted;  // with the receipt: unique, in Base64
    Event<StoreProduct> OnPurchaseCancelled;
    Event<StoreProduct> OnPurchaseFailed;

    // A paid purchase stays open until it is finished. So long it is completed again after each Initialize,
    // also in later runs, and after each restore.
    virtual void Finish(const std::string& receipt) = 0;
    virtual void RestoreTransactions() = 0;

    static constexpr auto EditorPlatform = "Editor";
    virtual std::string PlatformName() const = 0;
    virtual std::string ExternalUserId() const = 0;
};

}  // namespace bingo
