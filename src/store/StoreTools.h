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
    std::int32_t discountPercent = 0;  // shown only if baseCost is given
    std::int32_t bonusPercent = 0;
    Text baseSku;
    std::int32_t baseCost = 0;
};

// Reads the metadata of catalogs and packs. Invalid values are treated as absent.
namespace StoreTools {

bool IsSkuSet(std::string_view bundle, std::string_view sku);

// Returns the metadata of a catalog, or the object with the given name in it. Null if absent.
inline Value GetCatalogMeta(const PurchaseCatalog& catalog, std::string_view objectName = {}) {
    const Value meta = catalog.ReadMeta();
    if (objectName.empty())
        return meta;
    return meta[objectName].As<Map<std::string, Value>>() ? meta[objectName] : Value();
}
std::string GetCatalogMetaValue(const Value& meta, std::string_view propertyName);  // empty unless a string
int GetCatalogMinVersion(const Value& catalogMeta);                                 // 0 if absent
bool IsMinClientVersion(const Value& catalogMeta, const IConfigProvider& config);
int GetCatalogDecorationGroup(const Value& catalogMeta);  // -1 if absent
std::map<std::string, Colour> GetCatalogPalette(const Value& catalogMeta);
std::optional<StoreItemMetaData> GetStoreItemMetaData(const PurchaseItem& item);

std::optional<int> ReadWholeNumber(const Value& value);   // accepts 2 and 2.0
std::optional<Colour> ReadColour(std::string_view text);  // RRGGBB or RRGGBBAA

// Returns the key of the pool that pictures an amount of diamonds or treats. Empty for other items.
std::string GetStoreIconPoolKey(std::int64_t itemDefId, std::int64_t quantity);

// Compares how much two item transactions grant of their first item: below 0 if the first grants less, above
// 0 if it grants more.
int StoreItemQuantityComparer(const InventoryTools& tools, std::int64_t itemTxIdA, std::int64_t itemTxIdB);

// Logs a mistake in a pack for those who edit the catalogs: "catalog StoreHard, product com.example.gems: …".
void WarnOfPack(const PurchaseItem& item, std::string_view mistake);

}  // namespace StoreTools
}  // namespace bingo
