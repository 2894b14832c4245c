#include "server/Catalogs.h"

#include <fmt/format.h>

#include "foundation/saving/Hash.h"

namespace bingo {
namespace {

using Members = Map<std::string, Value>;

Text ToMeta(const Value& meta) {
    return meta.IsNull() ? Text() : Text(ToJson(meta));
}

// Returns the members of an object. Replaces any other value with an empty object first.
Members& AsObject(Value& value) {
    if (!value.As<Members>())
        value = Members();
    return *value.As<Members>();
}

// Adds the dates of the current or the next sale.
void AddSaleDates(Value& meta, const WeeklySale& sale, Date now) {
    using std::chrono::days;
    constexpr days Week{7};
    const Date monday = now - (now - FirstDate) % Week;  // FirstDate is a Monday
    Date start = monday - Week + days(sale.FirstDay - 1);
    while (start + days(sale.Days) <= now)
        start = start + Week;

    Members& store = AsObject(AsObject(meta)["store"]);
    store["saleStartDate"] = DateToText(start);
    store["saleEndDate"] = DateToText(start + days(sale.Days));
}

CatalogEntryDto MakeEntry(const Services& services, const ServerCatalog& catalog) {
    Value meta = catalog.Meta;
    if (catalog.Weekly)
        AddSaleDates(meta, *catalog.Weekly, services.Time.UtcNow());

    CatalogEntryDto entry{.name = catalog.Name, .items = GetAllPacks(services), .meta = ToMeta(meta)};
    std::erase_if(entry.items,
                  [&](const PurchaseItemTxDto& item) { return item.catalogName != catalog.Name; });
    entry.hash = fmt::format("{:016x}", XxHashEx::Hash(ToJson(entry)));
    return entry;
}

}  // namespace

GetCatalogsResponse GetCatalogs(const Services& services, const List<CatalogUID>& wanted) {
    std::vector<CatalogEntryDto> entries;
    for (const ServerCatalog& catalog : services.Content->Tables.Catalogs)
        if (const CatalogUID* const held = FindBy(wanted, &CatalogUID::name, catalog.Name))
            if (CatalogEntryDto entry = MakeEntry(services, catalog); entry.hash != held->hash)
                entries.push_back(std::move(entry));
    return {std::move(entries)};
}

List<PurchaseItemTxDto> GetAllPacks(const Services& services) {
    std::vector<PurchaseItemTxDto> items;
    for (const ServerPack& pack : services.Content->Tables.Packs)
        items.push_back({.id = pack.Transaction,
                         .productId = pack.Product,
                         .itemTx_id = pack.Transaction,
                         .isVisible = pack.IsVisible,
                         .priority = std::int32_t(items.size()),
                         .meta = ToMeta(pack.Meta),
                         .qty = 1,
                         .catalogName = pack.Catalog});
    return items;
}

}  // namespace bingo
