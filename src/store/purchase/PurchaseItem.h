#pragma once
#include "foundation/fields/Value.h"
#include "online/records/Iap.h"

namespace bingo {

struct StoreProduct;

// One product on sale.
struct PurchaseItem {
    Text sku;
    Text name;  // this, the description and the two localized ones are keys of texts
    Text description;
    Text localizedPriceString;  // absent when the platform's store doesn't sell it
    Text localizedTitle;
    Text localizedDescription;
    double priceInLocalCurrency = 0;
    bool isVisible = false;
    Text metaData;  // JSON
    std::int32_t quantity = 0;
    Text cmsImageName;
    std::int64_t itemTx_id = 0;  // what it grants, and what it costs in diamonds
    Text cookie;
    Text catalog;  // absent when it was taken from none
    std::shared_ptr<PurchaseRestriction> purchaseRestriction;
    Text txProgram;
};

// What the beginning of a product's id tells.
bool IsItemTxSku(std::string_view sku);  // it costs diamonds, not money
bool IsAdvertSku(std::string_view sku);  // an advert pays for it

namespace PurchaseItemFactory {
PurchaseItem From(const PurchaseItemTxDto& dto, const Text& catalog);
PurchaseItem From(const StoreProduct& product, const PurchaseItemTxDto& dto, const Text& catalog);  // priced
}  // namespace PurchaseItemFactory

// A named list of products.
struct PurchaseCatalog {
    Text name;
    std::vector<PurchaseItem> purchaseItems;
    Text cmsImageNames;
    Text meta;  // JSON

    Value ReadMeta() const;  // null when there is none, and with a warning when it is no JSON object
};

}  // namespace bingo
