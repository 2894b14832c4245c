#pragma once
#include <string>
#include <vector>

#include "foundation/Event.h"

namespace bingo {

// A product of the platform's store. All are consumable: each can be bought again.
struct StoreProduct {
    std::string Id;              // the game's
    std::string LocalId;         // the store's own; the services get it with the receipt
    std::string LocalizedPrice;  // shown as it is; without one, the product isn't sold
    double Price = 0;
    std::string IsoCurrencyCode;
};

// A critical error leaves the game's store empty until the next start, even of treats and adverts.
enum class StoreReadyState { Ready, ReadyWithErrors, CriticalError };

// The platform's store, which takes real money. Its events are raised on the main thread, never within the
// call that caused them. The game's services must be able to check its receipts. server/Iap.cpp checks only
// those of the stand-in, so purchases in another store would wait for ever.
class IPlatformStore {
  public:
    virtual ~IPlatformStore() = default;

    // Opens the store for these products only. OnReady follows exactly once, even if the platform is silent:
    // within some ten seconds, since offers and adverts wait for it. Offers of products that are found
    // later begin at the next start.
    virtual void Initialize(const std::vector<std::string>& productIds) = 0;
    Event<StoreReadyState> OnReady;
    virtual std::vector<StoreProduct> GetProducts() const = 0;  // the requested products that it sells

    // Exactly one of the three events follows, even for an unknown product or after a critical error. The
    // game is blocked until then. So if a payment has to wait, such as for a parent's approval, it counts as
    // cancelled; OnPurchaseCompleted may follow days later.
    virtual void Purchase(const std::string& productId, const std::string& developerPayload) = 0;
    // With the receipt, in Base64: unique to the purchase, and the same whenever it is reported again. May
    // also report purchases on the player's other devices.
    Event<StoreProduct, std::string> OnPurchaseCompleted;
    Event<StoreProduct> OnPurchaseCancelled;
    Event<StoreProduct> OnPurchaseFailed;

    // Closes a paid purchase. Until then, OnPurchaseCompleted is raised again after each Initialize, even in
    // later runs, and after each RestoreTransactions.
    virtual void Finish(const std::string& receipt) = 0;
    virtual void RestoreTransactions() = 0;

    static constexpr auto EditorPlatform = "Editor";
    virtual std::string PlatformName() const = 0;    // one that PurchaseCatalogs::GetPurchaseClientType knows
    virtual std::string ExternalUserId() const = 0;  // of the player's account there; may be empty
};

}  // namespace bingo
