#pragma once
#include <map>

#include "platform/drawing/Geometry.h"
#include "store/purchase/PurchaseItem.h"

namespace bingo {

class IConfigProvider;
class InventoryTools;

// How a pack is advertised in the store.
struct StoreItemMetaData {
    Text bannerKey;
    std::int32_t discountPercent = 0;  // shown only together with the cost before it
    std::int32_t bonusPercent = 0;
    Text baseSku;
    std::int32_t baseCost = 0;
};

// Reads the meta data of catalogs and packs. A mistake in it counts as nothing said.
namespace StoreTools {

bool IsSkuSet(std::string_view bundle, std::string_view sku);

// All of it, or the object of that name in it. Null when there is none.
inline Value GetCatalogMeta(const PurchaseCatalog& catalog, std::string_view objectName = {}) {
    const Value meta = catalog.ReadMeta();
    if (objectName.empty())
        return meta;
    return meta[objectName].As<Map<std::string, Value>>() ? meta[objectName] : Value();
}
std::string GetCatalogMetaValue(const Value& meta, std::string_view propertyName);  // empty unless a text
int GetCatalogMinVersion(const Value& catalogMeta);                                 // 0 without one
bool IsMinClientVersion(const Value& catalogMeta, const IConfigProvider& config);
int GetCatalogDecorationGroup(const Value& catalogMeta);  // -1 without one
std::map<std::string, Colour> GetCatalogPalette(const Value& catalogMeta);
std::optional<StoreItemMetaData> GetStoreItemMetaData(const PurchaseItem& item);

std::optional<int> ReadWholeNumber(const Value& value);   // written as 2 or as 2.0
std::optional<Colour> ReadColour(std::string_view text);  // RRGGBB or RRGGBBAA

// The pool of the pile for so much of a currency. Empty for any other item.
std::string GetStoreIconPoolKey(std::int64_t itemDefId, std::int64_t quantity);

// Below 0 when the first transaction grants less than the second, above 0 when it grants more.
int StoreItemQuantityComparer(const InventoryTools& tools, std::int64_t itemTxIdA, std::int64_t itemTxIdB);

// "catalog StoreHard, product com.example.gems: …", for whoever edits them.
void WarnOfPack(const PurchaseItem& item, std::string_view mistake);

}  // namespace StoreTools
}  // namespace bingo
