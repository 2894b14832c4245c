#pragma once
#include "foundation/fields/Value.h"
#include "online/records/Iap.h"

namespace bingo {

struct StoreProduct;

// A product for sale.
struct PurchaseItem {
    Text sku;
    Text name;  // never shown, like description, localizedTitle and localizedDescription
    Text description;
    Text localizedPriceString;  // absent if the platform's store doesn't sell it
    Text localizedTitle;
    Text localizedDescription;
    double priceInLocalCurrency = 0;
    bool isVisible = false;
    Text metaData;  // JSON
    std::int32_t quantity = 0;
    Text cmsImageName;
    std::int64_t itemTx_id = 0;  // what it grants, and what it costs in diamonds
    Text cookie;
    Text catalog;  // absent if not taken from a catalog
    std::shared_ptr<PurchaseRestriction> purchaseRestriction;
    Text txProgram;
};

// Tell how a product is paid for, by the prefix of its id.
bool IsItemTxSku(std::string_view sku);  // paid in diamonds, not money
bool IsAdvertSku(std::string_view sku);  // paid by watching an advert

namespace PurchaseItemFactory {
PurchaseItem From(const PurchaseItemTxDto& dto, const Text& catalog);
// Adds the price in the platform's store.
PurchaseItem From(const StoreProduct& product, const PurchaseItemTxDto& dto, const Text& catalog);
}  // namespace PurchaseItemFactory

// A named list of products.
struct PurchaseCatalog {
    Text name;
    std::vector<PurchaseItem> purchaseItems;
    Text cmsImageNames;
    Text meta;  // JSON

    Value ReadMeta() const;  // null if absent; null with a warning if it isn't a JSON object
};

}  // namespace bingo
