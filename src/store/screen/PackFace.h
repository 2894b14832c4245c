#pragma once
#include "store/StoreTools.h"

namespace bingo {

// A quantity of one item.
struct PackGrant {
    std::int64_t ItemDefId = 0;
    std::int64_t Quantity = 0;

    std::string Pile() const { return StoreTools::GetStoreIconPoolKey(ItemDefId, Quantity); }
    std::string NameKey() const;  // the localization key, plural for more than one
};

// What a pack shows, in the store and in offers. Fields that are empty or 0 aren't shown.
struct PackFace {
    std::vector<PackGrant> Grants;  // at least one
    std::string Pile;               // one picture for all grants together
    std::string Price;              // "$0.99", or a number of diamonds
    int DiamondCost = 0;            // 0 if it costs money

    std::string PriceBefore;  // struck out
    std::string Worth;        // price of the product that the pack is compared with
    int DiscountPercent = 0;
    int BonusPercent = 0;
    std::string BannerKey;
    std::string FooterKey;

    // Returns nullopt and logs a warning if the item can't be sold because it grants nothing or has no price.
    static std::optional<PackFace> Of(const PurchaseItem& item, const InventoryTools& tools);

    // Add banners and discounts: from the pack's own metadata, or from the entries at `position` in the
    // metadata of an offer.
    void Advertise(const StoreItemMetaData& meta);
    void Advertise(const Value& popupMeta, std::size_t position);
};

}  // namespace bingo
