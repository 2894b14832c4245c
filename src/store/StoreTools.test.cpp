#include "store/StoreTools.h"

#include <gtest/gtest.h>

#include "app/settings/IConfigProvider.h"
#include "foundation/LogTest.h"
#include "store/screen/PackFace.h"

namespace bingo {

TEST(StoreTools, SkipsInvalidValuesOfACatalog) {
    const LogTest logged;
    const auto meta = FromJson<Value>(R"({"store": {"minVersion": 41.0, "decorationGroup": "two"},
                                          "palette": {"a": "FFCC00", "b": "FFCC0080", "c": "FFCC0", "d": 5}})");
    EXPECT_EQ(StoreTools::GetCatalogDecorationGroup(meta), -1);
    EXPECT_EQ(StoreTools::GetCatalogPalette(meta),
              (std::map<std::string, Colour>{{"a", {255, 204, 0, 255}}, {"b", {255, 204, 0, 128}}}));

    ManualConfigProvider config;
    for (const auto& [version, isNewEnough] : {std::pair("1", true), {"40", false}, {"41", true}}) {
        config.Config["version.Code"] = version;
        EXPECT_EQ(StoreTools::IsMinClientVersion(meta, config), isNewEnough) << version;
    }
}

TEST(StoreTools, DiscountNeedsABaseCost) {
    for (const auto& [json, percent] : {std::pair(R"({"discountPercent": 20})", 0),
                                        {R"({"discountPercent": 20.0, "baseCost": 500})", 20},
                                        {R"({"discountPercent": 0, "baseCost": 500})", 0}}) {
        PackFace face;
        face.Advertise(StoreTools::GetStoreItemMetaData({.metaData = json}).value());
        EXPECT_EQ(face.DiscountPercent, percent) << json;
        EXPECT_EQ(face.PriceBefore, percent > 0 ? "500" : "") << json;
    }
}

}  // namespace bingo
