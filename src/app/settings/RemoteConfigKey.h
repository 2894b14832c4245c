#pragma once

namespace bingo {

// Settings that the remote configuration is meant to change. It can override others, too. The game doesn't
// read the SegmentId keys yet.
struct RemoteConfigKey {
    static constexpr auto CatalogStoreHardDefault = "Catalog_StoreHardDefault";
    static constexpr auto CatalogStoreSoftDefault = "Catalog_StoreSoftDefault";
    static constexpr auto CatalogStoreHardPrimary = "Catalog_StoreHardPrimary";
    static constexpr auto CatalogStoreSoftPrimary = "Catalog_StoreSoftPrimary";
    static constexpr auto CatalogStoreHardSale = "Catalog_StoreHardSale";
    static constexpr auto CatalogStoreSoftSale = "Catalog_StoreSoftSale";
    static constexpr auto CatalogOfferStarter = "Catalog_OfferStarter";
    static constexpr auto CatalogOfferSale = "Catalog_OfferSale";
    static constexpr auto CatalogOfferProgression = "Catalog_OfferProgression";
    static constexpr auto CatalogOfferLowHard = "Catalog_OfferLowHard";
    static constexpr auto CatalogOfferLowSoft = "Catalog_OfferLowSoft";
    static constexpr auto CatalogOfferHelp = "Catalog_OfferHelp";
    static constexpr auto SegmentIdGameEvent = "SegmentIdGameEvent";
    static constexpr auto SegmentIdNewsfeed = "SegmentIdNewsfeed";
    static constexpr auto SegmentIdBonusReward = "SegmentIdBonusReward";
    static constexpr auto SegmentIdRoom = "SegmentIdRoom";
};

}  // namespace bingo
