#pragma once
#include "foundation/Listening.h"
#include "store/offers/PurchaseOfferUserState.h"
#include "store/purchase/ServicePurchasing.h"

namespace bingo {

class Popup;

// The occasions of offers, each with a catalog of its own.
struct PurchaseOfferType {
    static constexpr auto PostLoadStarter = "postLoadStarter";
    static constexpr auto PostLoadSale = "postLoadSale";
    static constexpr auto PostProgression = "postProgression";
    static constexpr auto PostGameLowHard = "postGameLowHard";
    static constexpr auto PostGameLowSoft = "postGameLowSoft";
    static constexpr auto PostGameHelp = "postGameHelp";

    // Those that stand on the map and in the store, the most urgent first.
    static constexpr const char* Standing[] = {PostLoadStarter, PostProgression, PostLoadSale};
};

// Which special offer the player may see, and when. The rules of each stand under "offer" in the meta data of
// its catalog, and its texts under "popup"; ../README.md lists them.
class PurchaseOfferManager {
  public:
    struct OnPurchaseOffersUpdated {};  // on the event bus: there are new catalogs, or one was bought

    struct PurchaseOfferCatalog {
        PurchaseCatalog Catalog;  // all its packs can be sold
        Value CatalogMeta;
        const Value& CatalogOfferData() const { return CatalogMeta["offer"]; }
    };

    PurchaseOfferManager(EventBus& eventBus, BingoPreferences& preferences, const TamperProofing& signer,
                         const Clock& time);

    // For the purchasing service, after each login.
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

    // Asking changes things: it starts the offer's time, and ends an offer whose time has run out.
    bool HasValidOffer(const std::string& offerType);
    std::string GetPriorityOfferType();  // of the standing ones; empty when none is valid

    // None when there is no offer to show.
    Popup* ShowPostLoadOffer();
    bool AreFundsLow() const;        // then an offer is help
    void UpdatePostGameTracking();   // counts each match, whether its offer's turn comes or not
    Popup* ShowPostGameplayOffer();  // once after each match
    Popup* ShowOffer(const std::string& offerType);

    void BeginPurchase(const std::string& offerType, const PurchaseCatalog& catalog,
                       const PurchaseItem& item);
    bool HasPendingPurchase(std::string_view sku) const;
    void CountPurchase(const Transaction& purchase);  // once, however often it is told

    PurchaseOfferUserState UserState;

  private:
    bool TestExpiryConditions(const std::string& offerType, const PurchaseOfferCatalog& offer);
    bool TestDisplayConditions(const std::string& offerType, const Value& offerData);
    bool TestLowFundsConditions(std::string_view offerType) const;
    void MarkOfferExpired(const std::string& catalogName, const std::string& offerType);
    void OnPurchaseHandled(const ServicePurchasing::OnPurchaseHandledEvent& event) {
        CountPurchase(event.Transaction);  // one of an earlier run may come before the catalogs
    }
    void SetPendingPurchase(const std::string& offerType, const std::string& catalogName,
                            const std::string& sku);

    EventBus& _eventBus;
    const Clock& _time;
    std::string _userId;
    Map<std::string, std::string> _catalogNames;
    Map<std::string, PurchaseOfferCatalog> _catalogs;
    Listening _listening;
};

}  // namespace bingo
