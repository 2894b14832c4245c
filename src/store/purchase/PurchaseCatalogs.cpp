#include "store/purchase/PurchaseCatalogs.h"

#include <algorithm>

#include "foundation/Log.h"
#include "online/clients/AccountClient.h"
#include "online/clients/BingoClient.h"
#include "online/clients/ClientCache.h"
#include "online/clients/IapClient.h"
#include "platform/sdk/PlatformStore.h"

namespace bingo {
namespace {

PurchaseItem MakeItem(const PurchaseItemTxDto& dto, const Text& catalog,
                      const std::vector<StoreProduct>& products) {
    const StoreProduct* const product = FindBy(products, &StoreProduct::Id, dto.productId);
    return product ? PurchaseItemFactory::From(*product, dto, catalog)
                   : PurchaseItemFactory::From(dto, catalog);
}

}  // namespace

// --- Look-ups ---

const CatalogEntryDto* PurchaseCatalogs::FindCatalog(std::string_view name) const {
    return FindBy(_catalogs, &CatalogEntryDto::name, name);
}

std::optional<PurchaseCatalog> PurchaseCatalogs::GetPurchaseCatalog(std::string_view name) const {
    const CatalogEntryDto* const entry = FindCatalog(name);
    if (!entry)
        return std::nullopt;

    List<PurchaseItemTxDto> dtos = entry->items;
    std::ranges::stable_sort(dtos, {}, &PurchaseItemTxDto::priority);
    const std::vector<StoreProduct> products = _store.GetProducts();
    PurchaseCatalog catalog{.name = entry->name, .cmsImageNames = entry->cmsImageNames, .meta = entry->meta};
    for (const PurchaseItemTxDto& dto : dtos)
        catalog.purchaseItems.push_back(MakeItem(dto, entry->name, products));
    return catalog;
}

std::optional<PurchaseCatalogs::Items> PurchaseCatalogs::GetAllItemsFromCatalog(std::string_view name) const {
    std::optional<PurchaseCatalog> catalog = GetPurchaseCatalog(name);
    return catalog ? std::optional(std::move(catalog->purchaseItems)) : std::nullopt;
}

std::optional<PurchaseItem> PurchaseCatalogs::FindItem(std::string_view catalogName,
                                                       std::string_view sku) const {
    const Items items = GetAllItemsFromCatalog(catalogName).value_or(Items());
    const PurchaseItem* const item = FindBy(items, &PurchaseItem::sku, sku);
    return item ? std::optional(*item) : std::nullopt;
}

std::optional<PurchaseItem> PurchaseCatalogs::GetUncatalogedPurchaseItemBySKU(std::string_view sku) const {
    const PurchaseItemTxDto* const dto = FindBy(_allPurchaseItemTxDtos, &PurchaseItemTxDto::productId, sku);
    return dto ? std::optional(MakeItem(*dto, {}, _store.GetProducts())) : std::nullopt;
}

std::vector<std::string> PurchaseCatalogs::GetAllCatalogNames() const {
    std::vector<std::string> names;
    for (const CatalogEntryDto& catalog : _catalogs)
        names.push_back(catalog.name);
    return names;
}

std::vector<PurchaseCatalog> PurchaseCatalogs::GetAllPurchaseCatalogs() const {
    std::vector<PurchaseCatalog> catalogs;
    for (const CatalogEntryDto& catalog : _catalogs)
        catalogs.push_back(*GetPurchaseCatalog(catalog.name));
    return catalogs;
}

// --- The default catalog ---

std::optional<PurchaseCatalog> PurchaseCatalogs::GetStorePurchaseCatalog() const {
    return GetPurchaseCatalog(_storeCatalogName);
}

std::optional<PurchaseCatalogs::Items> PurchaseCatalogs::GetAllItemsFromStoreCatalog() const {
    return GetAllItemsFromCatalog(_storeCatalogName);
}

bool PurchaseCatalogs::SetDefaultCatalog(const std::string& name) {
    if (FindCatalog(name))
        _storeCatalogName = name;
    return name == _storeCatalogName;
}

bool PurchaseCatalogs::SetTabbedStoreCatalogs(const std::vector<std::string>& names) {
    const auto isKnown = [this](const std::string& name) {
        return name == _storeCatalogName || FindCatalog(name);
    };
    if (_catalogs.IsAbsent() || !std::ranges::all_of(names, isKnown))
        return false;
    _tabbedStoreCatalogs = names;
    return true;
}

// --- From the services ---

Text PurchaseCatalogs::GetPurchaseClientType(std::string_view platform) {
    static constexpr std::pair<std::string_view, const char*> Types[] = {
        {"AmazonAppstore", PurchaseClientType::AMAZON},
        {"AppleAppStore", PurchaseClientType::ITUNES},
        {"GooglePlay", PurchaseClientType::GOOGLE_PLAY},
        {"Steam", PurchaseClientType::STEAM},
        {IPlatformStore::EditorPlatform, PurchaseClientType::EDITOR}};
    for (const auto& [name, type] : Types)
        if (name == platform)
            return type;
    throw std::logic_error("no PurchaseClientType corresponds to platform:[" + std::string(platform) + "]");
}

Text PurchaseCatalogs::ClientType() const {
    return GetPurchaseClientType(_store.PlatformName());
}

std::string PurchaseCatalogs::LoggedInUserId() const {
    const LoginResponse* const login = _client.AccountClient->LoginResponse();
    return login ? login->user->id : "";
}

StartIapSystemRequest PurchaseCatalogs::GetStartIapSystemRequest(
    const std::string& storeCatalogName, const std::vector<std::string>& offerCatalogNames,
    const Text& priceListDataset) const {
    const List<CatalogEntryDto> cached = LoadCache();
    const auto identify = [&](const std::string& name) {
        const CatalogEntryDto* const held = FindBy(cached, &CatalogEntryDto::name, name);
        return held ? CatalogUID{name, held->hash, held->creationDate} : CatalogUID{name, ""};
    };
    std::vector<CatalogUID> offers;
    std::ranges::transform(offerCatalogNames, std::back_inserter(offers), identify);
    return {std::make_shared<CatalogUID>(identify(storeCatalogName)), offers, _store.ExternalUserId(),
            priceListDataset, ClientType()};
}

void PurchaseCatalogs::TakeCatalogs(const StartIapSystemResponse& start) {
    _allPurchaseItemTxDtos = start.purchaseItems;
    _storeCatalogName = start.storeCatalogName;
    _catalogs = LoadCache();
    MergeIntoCache(start.catalogsResponse.get());
    if (!_storeCatalogName.empty())
        return;

    // Without a default catalog, an unnamed one takes its place, with all visible items.
    CatalogEntryDto& all = _catalogs.emplace_back(CatalogEntryDto{.name = "", .items = start.purchaseItems});
    std::erase_if(all.items, [](const PurchaseItemTxDto& item) { return !item.isVisible; });
}

void PurchaseCatalogs::RefreshCatalogs(const std::vector<std::string>& names, std::function<void()> onSuccess,
                                       std::function<void()> onFailure, const Text& newDefaultCatalog) {
    std::vector<CatalogUID> ids;
    for (const std::string& name : names)
        ids.push_back({name, ""});
    _client.IapClient->RefreshCatalogs(ids)
        .WithSuccessHandler([=, this](const GetCatalogsResponse& response) {
            MergeIntoCache(&response);
            if (!newDefaultCatalog.IsAbsent())
                _storeCatalogName = newDefaultCatalog;
            if (onSuccess)
                onSuccess();
        })
        .WithFailureHandler([onFailure](const RequestInfo&) {
            if (onFailure)
                onFailure();
            return false;
        })
        .Execute();
}

void PurchaseCatalogs::UpdateCatalogWithPurchaseItemTxDto(const PurchaseItemTxDto& dto) {
    if (dto.catalogName.empty())
        return;
    if (CatalogEntryDto* const catalog = FindBy(_catalogs, &CatalogEntryDto::name, dto.catalogName))
        if (PurchaseItemTxDto* const item =
                FindBy(catalog->items, &PurchaseItemTxDto::productId, dto.productId))
            *item = dto;
}

// --- The cache on disk. It only spares the services some traffic, so nothing depends on it. ---

List<CatalogEntryDto> PurchaseCatalogs::LoadCache() const {
    try {
        if (auto cached =
                ClientCache(LoggedInUserId(), _cacheFolder).Load<GetCatalogsResponse>(CATALOG_CACHE_NAME))
            return std::move(cached->catalogs);
    } catch (const std::exception& error) {
        LogWarning(std::string("The cached catalogs can't be read and are fetched again: ") + error.what());
    }
    return std::vector<CatalogEntryDto>();
}

void PurchaseCatalogs::MergeIntoCache(const GetCatalogsResponse* fromServer) {
    if (!fromServer || fromServer->catalogs.empty())
        return;
    const auto mergeInto = [&](List<CatalogEntryDto>& catalogs) {
        for (const CatalogEntryDto& catalog : fromServer->catalogs)
            if (CatalogEntryDto* const held = FindBy(catalogs, &CatalogEntryDto::name, catalog.name))
                *held = catalog;
            else
                catalogs.push_back(catalog);
    };
    mergeInto(_catalogs);

    GetCatalogsResponse kept{LoadCache()};  // without the changes made for this run only
    mergeInto(kept.catalogs);
    try {
        ClientCache(LoggedInUserId(), _cacheFolder).Save(CATALOG_CACHE_NAME, kept);
    } catch (const std::exception& error) {
        LogWarning(std::string("The catalogs can't be cached: ") + error.what());
    }
}

}  // namespace bingo
