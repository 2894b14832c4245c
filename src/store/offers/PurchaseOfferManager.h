#pragma once
#include "store/offers/PurchaseOfferUserState.h"
#include "store/purchase/ServicePurchasing.h"

namespace bingo {

class Popup;

// The occasions for offers, each with its own catalog.
struct PurchaseOfferType {
    static constexpr auto PostLoadStarter = "postLoadStarter";
    static constexpr auto PostLoadSale = "postLoadSale";
    static constexpr auto PostProgression = "postProgression";
    static constexpr auto PostGameLowHard = "postGameLowHard";
    static constexpr auto PostGameLowSoft = "postGameLowSoft";
    static constexpr auto PostGameHelp = "postGameHelp";

    // The offers on the map and in the store, by priority.
    static constexpr const char* Standing[] = {PostLoadStarter, PostProgression, PostLoadSale};
};

// Decides which special offer the player sees, and when. The metadata of an offer's catalog has its rules
// under "offer" and its texts under "popup"; ../README.md lists them.
class PurchaseOfferManager {
  public:
    struct OnPurchaseOffersUpdated {};  // sent when catalogs were loaded, or an offer's purchase ended

    struct PurchaseOfferCatalog {
        PurchaseCatalog Catalog;  // all its packs can be sold
        Value CatalogMeta;
        const Value& CatalogOfferData() const { return CatalogMeta["offer"]; }
    };

    PurchaseOfferManager(EventBus& eventBus, BingoPreferences& preferences, const TamperProofing& signer,
                         const Clock& time);

    // Called by ServicePurchasing whenever it loads the catalogs.
    void Init(const std::string& userId);
    bool IsInitialized() const { return !_userId.empty(); }
    void RefreshCatalogNames();
    const Map<std::string, std::string>& OfferCatalogNames() const { return _catalogNames; }  // by type
    void UpdateCatalogs();

    const PurchaseOfferCatalog* GetOffer(std::string_view offerType) const {
        return _catalogs.Find(offerType);
    }
    bool HasCatalog(std::string_view offerType) const { return GetOffer(offerType); }
    std::optional<Date> GetOfferExpiryForType(std::string_view offerType) const;

    // Not pure queries: they start an offer's countdown, end an offer whose time is up, and restart the count
    // of matches.
    bool HasValidOffer(const std::string& offerType);
    std::string GetPriorityOfferType();  // the first valid one of PurchaseOfferType::Standing, or empty

    // The Show functions return null if there is no offer to show.
    Popup* ShowPostLoadOffer();
    bool AreFundsLow() const;        // if so, the offer after a match isn't postponed
    void UpdatePostGameTracking();   // counts a match; call it even if no offer follows
    Popup* ShowPostGameplayOffer();  // call at most once after each match
    Popup* ShowOffer(const std::string& offerType);

    void BeginPurchase(const std::string& offerType, const PurchaseCatalog& catalog,
                       const PurchaseItem& item);
    bool HasPendingPurchase(std::string_view sku) const;
    void CountPurchase(const Transaction& purchase);  // does nothing until its catalog is loaded

    PurchaseOfferUserState UserState;

  private:
    bool TestExpiryConditions(const std::string& offerType, const PurchaseOfferCatalog& offer);
    bool TestDisplayConditions(const std::string& offerType, const Value& offerData);
    bool TestLowFundsConditions(std::string_view offerType) const;
    void MarkOfferExpired(const std::string& catalogName, const std::string& offerType);
    void SetPendingPurchase(const std::string& offerType, const std::string& catalogName,
                            const std::string& sku);

    EventBus& _eventBus;
    const Clock& _time;
    std::string _userId;
    Map<std::string, std::string> _catalogNames;
    Map<std::string, PurchaseOfferCatalog> _catalogs;
};

}  // namespace bingo
