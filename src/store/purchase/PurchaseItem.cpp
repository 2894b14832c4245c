#include "store/purchase/PurchaseItem.h"

#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "online/records/BnCommon.h"
#include "platform/sdk/PlatformStore.h"
#include "store/purchase/Transaction.h"

namespace bingo {

FIELDS(PurchaseItem, sku, name, description, localizedPriceString, localizedTitle, localizedDescription,
       priceInLocalCurrency, isVisible, metaData, quantity, cmsImageName, itemTx_id, cookie, catalog,
       purchaseRestriction, txProgram)
FIELDS(Transaction, id, sku, price, currency, item, result, zeltaResult, itemTxOutput, receipt,
       purchaseResult, cookie, sequence, numberOfTimesIssued)

bool IsItemTxSku(std::string_view sku) {
    return sku.starts_with(BnPurchaseSkuBundle::ItemTx);
}

bool IsAdvertSku(std::string_view sku) {
    return sku.starts_with(BnPurchaseSkuBundle::Fyber);
}

PurchaseItem PurchaseItemFactory::From(const PurchaseItemTxDto& dto, const Text& catalog) {
    return {.sku = dto.productId,
            .name = dto.productId + "_name",
            .description = dto.productId + "_description",
            .localizedTitle = dto.productId + "_title",
            .localizedDescription = dto.productId + "_description",
            .isVisible = dto.isVisible,
            .metaData = dto.meta,
            .quantity = dto.qty,
            .cmsImageName = dto.cmsImageName,
            .itemTx_id = dto.itemTx_id,
            .cookie = dto.offerToken,
            .catalog = catalog,
            .purchaseRestriction = dto.PurchaseRestriction,
            .txProgram = dto.TxProgram};
}

PurchaseItem PurchaseItemFactory::From(const StoreProduct& product, const PurchaseItemTxDto& dto,
                                       const Text& catalog) {
    PurchaseItem item = From(dto, catalog);
    item.localizedPriceString = product.LocalizedPrice;
    item.priceInLocalCurrency = product.Price;
    item.isVisible = true;  // the DTO's flag is only for products that the platform doesn't know
    return item;
}

Value PurchaseCatalog::ReadMeta() const {
    if (meta.empty())
        return {};
    try {
        return FromJson<Map<std::string, Value>>(meta);
    } catch (const std::exception& error) {
        LogWarning("catalog " + name + ": its meta is not a JSON object (" + error.what() + "); using none");
        return {};
    }
}

}  // namespace bingo
