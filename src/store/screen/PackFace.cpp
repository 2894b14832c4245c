#include "store/screen/PackFace.h"

#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"

namespace bingo {
namespace {

// From this quantity of its first item on, a mixed pack shows the larger pile.
constexpr std::int64_t LargeMixedPack = 1000;

Value ElementAt(const Value& array, std::size_t position) {
    const auto* const elements = array.As<List<Value>>();
    return elements && position < elements->size() ? (*elements)[position] : Value();
}

}  // namespace

std::string PackGrant::NameKey() const {
    return (Quantity > 1 ? "BN_ItemDef_P_" : "BN_ItemDef_") + std::to_string(ItemDefId);
}

std::optional<PackFace> PackFace::Of(const PurchaseItem& item, const InventoryTools& tools) {
    PackFace face;
    for (const ItemTxParamDto& line : tools.GetListOfEarnedTxParamsByTxId(item.itemTx_id))
        face.Grants.push_back({line.in_ItemDef_id, line.outChangeQuantity});
    const std::optional<ItemTxParamDto> cost = tools.GetUsedItemTxParamByTxId(item.itemTx_id);
    if (cost && cost->in_ItemDef_id == BnItemDefId::SOFT_CURRENCY)
        face.DiamondCost = std::abs(cost->inMinQuantity);
    face.Price =
        face.DiamondCost > 0 ? std::to_string(face.DiamondCost) : std::string(item.localizedPriceString);

    if (face.Grants.empty() || face.Price.empty()) {
        StoreTools::WarnOfPack(item, face.Grants.empty() ? "it grants nothing, and is left out"
                                                         : "it has no price, and is left out");
        return std::nullopt;
    }
    const PackGrant& first = face.Grants.front();
    const char* const mixedPile =
        first.Quantity >= LargeMixedPack ? "StoreIconHardSoftB" : "StoreIconHardSoftA";
    face.Pile = face.Grants.size() > 1 ? mixedPile : first.Pile();
    return face;
}

void PackFace::Advertise(const StoreItemMetaData& meta) {
    BannerKey = meta.bannerKey;
    BonusPercent = meta.bonusPercent;
    if (meta.discountPercent > 0 && meta.baseCost > 0) {
        DiscountPercent = meta.discountPercent;
        PriceBefore = std::to_string(meta.baseCost);
    }
}

void PackFace::Advertise(const Value& popupMeta, std::size_t position) {
    BannerKey = ElementAt(popupMeta["bannerKey"], position).ValueOr("");
    FooterKey = ElementAt(popupMeta["footerKey"], position).ValueOr("");
    DiscountPercent = StoreTools::ReadWholeNumber(ElementAt(popupMeta["discount"], position)).value_or(0);
    BonusPercent = StoreTools::ReadWholeNumber(ElementAt(popupMeta["bonus"], position)).value_or(0);
}

}  // namespace bingo
