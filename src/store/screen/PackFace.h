#pragma once
#include "store/StoreTools.h"

namespace bingo {

// A quantity of one item.
struct PackGrant {
    std::int64_t ItemDefId = 0;
    std::int64_t Quantity = 0;

    std::string Pile() const { return StoreTools::GetStoreIconPoolKey(ItemDefId, Quantity); }
    std::string NameKey() const;  // of its text, in the plural for more than one
};

// All that a pack shows, wherever it is sold. What is empty or 0 is left off.
struct PackFace {
    std::vector<PackGrant> Grants;  // at least one
    std::string Pile;               // for all of them together
    std::string Price;              // "$0.99", or a number of diamonds
    int DiamondCost = 0;            // 0: it costs money

    std::string PriceBefore;  // struck out
    std::string Worth;        // the price of what it stands for
    int DiscountPercent = 0;
    int BonusPercent = 0;
    std::string BannerKey;
    std::string FooterKey;

    // None, and a line in the log, for one that can't be sold: it grants nothing, or has no price.
    static std::optional<PackFace> Of(const PurchaseItem& item, const InventoryTools& tools);

    // What the store says of it, and what an offer says of the pack in that position.
    void Advertise(const StoreItemMetaData& meta);
    void Advertise(const Value& popupMeta, std::size_t position);
};

}  // namespace bingo
