#pragma once

namespace bingo {

// The names of the colours in a catalog's palette: of backgrounds, and of the texts on them.
struct PaletteKeys {
    static constexpr auto GroupsBg = "groups.bg";
    static constexpr auto TabEnabled = "tab.enabled";
    static constexpr auto TabDisabled = "tab.disabled";
    static constexpr auto ItemBg = "item.bg";
    static constexpr auto ItemShadowBg = "item.shadow.bg";
    static constexpr auto ItemHeaderBg = "item.header.bg";
    static constexpr auto ItemHeaderFont = "item.header.f";
    static constexpr auto ItemStickerBonusBg = "item.sticker.a.bg";
    static constexpr auto ItemStickerBonusFont = "item.sticker.a.f";
    static constexpr auto ItemStickerDiscountBg = "item.sticker.b.bg";
    static constexpr auto ItemStickerDiscountFont = "item.sticker.b.f";
    static constexpr auto ItemBannerBg = "item.banner.a.bg";
    static constexpr auto ItemBannerFont = "item.banner.a.f";
    static constexpr auto ItemBannerSecondaryBg = "item.banner.b.bg";
    static constexpr auto ItemBannerSecondaryFont = "item.banner.b.f";
    static constexpr auto ItemBonusBg = "item.bonus.bg";
    static constexpr auto ItemBonusFont = "item.bonus.f";
    static constexpr auto ItemDiscountBg = "item.discount.bg";
    static constexpr auto ItemDiscountFont = "item.discount.f";
    static constexpr auto OfferBg = "offer.bg";
    static constexpr auto OfferShadowBg = "offer.shadow.bg";
    static constexpr auto OfferHeaderBg = "offer.header.bg";
    static constexpr auto OfferHeaderFont = "offer.header.f";
    static constexpr auto OfferStickerBg = "offer.sticker.bg";
    static constexpr auto OfferStickerFont = "offer.sticker.f";
    static constexpr auto OfferBannerBg = "offer.banner.a.bg";
    static constexpr auto OfferBannerFont = "offer.banner.a.f";
    static constexpr auto OfferBannerTimerBg = "offer.banner.b.bg";
    static constexpr auto OfferBannerTimerFont = "offer.banner.b.f";
    static constexpr auto OfferInfoBg = "offer.info.bg";
    static constexpr auto OfferInfoFont = "offer.info.f";
    static constexpr auto OfferItemBg = "offer.item.bg";
    static constexpr auto OfferItemFont = "offer.item.f";
    static constexpr auto InterItemBg = "inter.item.bg";
    static constexpr auto InterItemFooterBg = "inter.item.footer.bg";
    static constexpr auto InterItemFooterFont = "inter.item.footer.f";
};

}  // namespace bingo
