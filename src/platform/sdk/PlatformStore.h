#pragma once
#include <string>
#include <vector>

#include "foundation/Event.h"

namespace bingo {

// A product of the platform's store. All are consumable: each can be bought again.
struct StoreProduct {
    std::string Id;
    std::string LocalId;  // on this platform
    std::string LocalizedPrice;
    double Price = 0;
    std::string IsoCurrencyCode;
};

enum class StoreReadyState { Ready, ReadyWithErrors, CriticalError };

// The platform's store, which takes real money. Its events are raised on the main thread, never within the
// call that caused them.
class IPlatformStore {
  public:
    virtual ~IPlatformStore() = default;

    // Opens the store for these products only. OnReady follows exactly once, even if the platform is silent.
    virtual void Initialize(const std::vector<std::string>& productIds) = 0;
    Event<StoreReadyState> OnReady;
    virtual std::vector<StoreProduct> GetProducts() const = 0;  // the requested products that it sells

    // Exactly one of the three events follows, even for an unknown product or after a critical error.
    virtual void Purchase(const std::string& productId, const std::string& developerPayload) = 0;
    Event<StoreProduct, std::string> OnPurchaseCompleted;  // with the receipt: unique, in Base64
    Event<StoreProduct> OnPurchaseCancelled;
    Event<StoreProduct> OnPurchaseFailed;

    // Closes a paid purchase. Until then, OnPurchaseCompleted is raised again after each Initialize, even in
    // later runs, and after each RestoreTransactions.
    virtual void Finish(const std::string& receipt) = 0;
    virtual void RestoreTransactions() = 0;

    static constexpr auto EditorPlatform = "Editor";
    virtual std::string PlatformName() const = 0;
    virtual std::string ExternalUserId() const = 0;
};

}  // namespace bingo
