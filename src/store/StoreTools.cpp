#include "store/StoreTools.h"

#include <fmt/format.h>

#include <cmath>

#include "app/assets/SceneObjectPool.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"

namespace bingo::StoreTools {

bool IsSkuSet(std::string_view bundle, std::string_view sku) {
    return !sku.empty() && sku.starts_with(bundle);
}

std::string GetCatalogMetaValue(const Value& meta, std::string_view propertyName) {
    return meta[propertyName].ValueOr("");
}

int GetCatalogMinVersion(const Value& catalogMeta) {
    return ReadWholeNumber(catalogMeta["store"]["minVersion"]).value_or(0);
}

bool IsMinClientVersion(const Value& catalogMeta, const IConfigProvider& config) {
    constexpr int DevelopersVersion = 1;
    const int version = config.QueryAsJson("version.Code", DevelopersVersion);
    return version == DevelopersVersion || version >= GetCatalogMinVersion(catalogMeta);
}

int GetCatalogDecorationGroup(const Value& catalogMeta) {
    return ReadWholeNumber(catalogMeta["store"]["decorationGroup"]).value_or(-1);
}

std::map<std::string, Colour> GetCatalogPalette(const Value& catalogMeta) {
    std::map<std::string, Colour> palette;
    if (const auto* const entries = catalogMeta["palette"].As<Map<std::string, Value>>())
        for (const auto& [name, value] : *entries) {
            if (const std::optional<Colour> colour = ReadColour(value.ValueOr("")))
                palette[name] = *colour;
            else
                LogWarning(fmt::format("palette of a catalog: {} is {}, which is not a colour", name,
                                       ToJson(value)));
        }
    return palette;
}

std::optional<StoreItemMetaData> GetStoreItemMetaData(const PurchaseItem& item) {
    if (item.metaData.empty())
        return std::nullopt;
    try {
        const auto meta = FromJson<Value>(item.metaData);
        return StoreItemMetaData{.bannerKey = meta["bannerKey"].ValueOr(""),
                                 .discountPercent = ReadWholeNumber(meta["discountPercent"]).value_or(0),
                                 .bonusPercent = ReadWholeNumber(meta["bonusPercent"]).value_or(0),
                                 .baseSku = meta["baseSku"].ValueOr(""),
                                 .baseCost = ReadWholeNumber(meta["baseCost"]).value_or(0)};
    } catch (const std::exception& error) {
        WarnOfPack(item, fmt::format("its meta data is ignored ({})", error.what()));
        return std::nullopt;
    }
}

std::optional<int> ReadWholeNumber(const Value& value) {
    const double number = value.ValueOr(std::nan(""));
    if (number != std::trunc(number) || std::abs(number) > INT32_MAX)
        return std::nullopt;
    return int(number);
}

std::optional<Colour> ReadColour(std::string_view text) {
    Colour colour;
    const std::string written = text.starts_with('#') ? std::string(text) : "#" + std::string(text);
    return ParseText(written, colour) ? std::optional(colour) : std::nullopt;
}

std::string GetStoreIconPoolKey(std::int64_t itemDefId, std::int64_t quantity) {
    if (itemDefId == BnItemDefId::SOFT_CURRENCY)
        return SceneObjectPool::GetDiamondsIconKey(quantity);
    return itemDefId == BnItemDefId::TREATS ? SceneObjectPool::GetTreatsIconKey(quantity) : "";
}

int StoreItemQuantityComparer(const InventoryTools& tools, std::int64_t itemTxIdA, std::int64_t itemTxIdB) {
    const auto grantOf = [&](std::int64_t itemTxId) {
        const std::optional<ItemTxParamDto> line = tools.GetEarnedItemTxParamByTxId(itemTxId);
        return line ? line->outChangeQuantity : 0;
    };
    return grantOf(itemTxIdA) - grantOf(itemTxIdB);
}

void WarnOfPack(const PurchaseItem& item, std::string_view mistake) {
    LogWarning("catalog " + item.catalog + ", product " + item.sku + ": " + std::string(mistake));
}

}  // namespace bingo::StoreTools
