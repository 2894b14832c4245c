#pragma once
#include <filesystem>

#include "store/purchase/PurchaseItem.h"

namespace bingo {

class IPlatformStore;
struct BingoClient;

// What is for sale: the catalogs of the services, with the prices of the platform's store. Cached on disk for
// each user, and empty until the start. Available as BingoService::IapManager.
class PurchaseCatalogs {
  public:
    using Items = std::vector<PurchaseItem>;
    static constexpr auto CATALOG_CACHE_NAME = "IapCatalogs";

    // Unknown names and products give nullopt. Items are sorted by priority.
    std::optional<PurchaseCatalog> GetPurchaseCatalog(std::string_view name) const;
    std::optional<Items> GetAllItemsFromCatalog(std::string_view name) const;
    std::optional<PurchaseItem> GetUncatalogedPurchaseItemBySKU(std::string_view sku) const;
    std::vector<std::string> GetAllCatalogNames() const;
    std::vector<PurchaseCatalog> GetAllPurchaseCatalogs() const;

    // The default catalog.
    std::optional<PurchaseCatalog> GetStorePurchaseCatalog() const;
    std::optional<Items> GetAllItemsFromStoreCatalog() const;
    bool SetDefaultCatalog(const std::string& name);  // these two return false for unknown names
    bool SetTabbedStoreCatalogs(const std::vector<std::string>& names);
    const std::vector<std::string>& GetTabbedStoreCatalogs() const { return _tabbedStoreCatalogs; }

    // Includes the versions of the cached catalogs, so that the services omit unchanged ones.
    StartIapSystemRequest GetStartIapSystemRequest(const std::string& storeCatalogName,
                                                   const std::vector<std::string>& offerCatalogNames,
                                                   const Text& priceListDataset) const;
    void RefreshCatalogs(const std::vector<std::string>& names, std::function<void()> onSuccess,
                         std::function<void()> onFailure, const Text& newDefaultCatalog = {});

    static Text GetPurchaseClientType(std::string_view platform);  // throws if unknown
    Text ClientType() const;
    std::string LoggedInUserId() const;  // empty if nobody is logged in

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
