#pragma once
#include <filesystem>

#include "store/purchase/PurchaseItem.h"

namespace bingo {

class IPlatformStore;
struct BingoClient;

// What is for sale: the catalogs of the services, kept on the disk for each user, with the prices of the
// platform's store. Before the start there are none. The game reaches it as BingoService::IapManager.
class PurchaseCatalogs {
  public:
    using Items = std::vector<PurchaseItem>;
    static constexpr auto CATALOG_CACHE_NAME = "IapCatalogs";

    // None for a name or a product that is unknown. Items are in the order of their priority.
    std::optional<PurchaseCatalog> GetPurchaseCatalog(std::string_view name) const;
    std::optional<Items> GetAllItemsFromCatalog(std::string_view name) const;
    std::optional<PurchaseItem> GetUncatalogedPurchaseItemBySKU(std::string_view sku) const;
    std::vector<std::string> GetAllCatalogNames() const;
    std::vector<PurchaseCatalog> GetAllPurchaseCatalogs() const;

    // The default one.
    std::optional<PurchaseCatalog> GetStorePurchaseCatalog() const;
    std::optional<Items> GetAllItemsFromStoreCatalog() const;
    bool SetDefaultCatalog(const std::string& name);  // these two refuse what is unknown
    bool SetTabbedStoreCatalogs(const std::vector<std::string>& names);
    const std::vector<std::string>& GetTabbedStoreCatalogs() const { return _tabbedStoreCatalogs; }

    // Tells the services which versions the user holds.
    StartIapSystemRequest GetStartIapSystemRequest(const std::string& storeCatalogName,
                                                   const std::vector<std::string>& offerCatalogNames,
                                                   const Text& priceListDataset) const;
    void RefreshCatalogs(const std::vector<std::string>& names, std::function<void()> onSuccess,
                         std::function<void()> onFailure, const Text& newDefaultCatalog = {});

    static Text GetPurchaseClientType(std::string_view platform);  // throws for an unknown one
    Text ClientType() const;
    std::string LoggedInUserId() const;  // empty while nobody is

  protected:
    PurchaseCatalogs(const BingoClient& client, IPlatformStore& store,
                     const std::filesystem::path& dataFolder)
        : _client(client), _store(store), _cacheFolder(dataFolder / "localcache") {}

    void TakeCatalogs(const StartIapSystemResponse& start);
    void UpdateCatalogWithPurchaseItemTxDto(const PurchaseItemTxDto& dto);  // for this run only
    std::optional<PurchaseItem> FindItem(std::string_view catalogName, std::string_view sku) const;

    const BingoClient& _client;
    IPlatformStore& _store;
    std::string _storeCatalogName;

  private:
    List<CatalogEntryDto> LoadCache() const;
    void MergeIntoCache(const GetCatalogsResponse* fromServer);
    const CatalogEntryDto* FindCatalog(std::string_view name) const;

    std::filesystem::path _cacheFolder;
    List<PurchaseItemTxDto> _allPurchaseItemTxDtos;
    List<CatalogEntryDto> _catalogs;
    std::vector<std::string> _tabbedStoreCatalogs;
};

}  // namespace bingo
