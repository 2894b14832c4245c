#include "app/settings/DeviceInfo.h"

#include <gmock/gmock.h>

namespace bingo {

TEST(DeviceInfoId, UsesTheBestIdAllowed) {
    struct Case {
        std::optional<AdvertisingId> Advertising;
        std::optional<std::string> Secure;
        const char* Type;
    };
    const Case cases[] = {
        {AdvertisingId{"ad"}, "secure", "Android.AdvertisingId"},
        {AdvertisingId{"ad", true}, "secure", "Zarn.guid"},
        {std::nullopt, "secure", "Android.android_id"},
        {std::nullopt, std::nullopt, "Zarn.guid"},
    };
    for (const Case& each : cases) {
        Device device;
        device.AndroidAdvertisingId = each.Advertising;
        device.AndroidSecureId = each.Secure;
        BingoPreferences preferences;
        DeviceInfoId id(device, preferences);
        EXPECT_FALSE(id.Get().empty());
        EXPECT_EQ(id.Type(), each.Type);
    }
}

TEST(DeviceInfoId, KeepsTheGeneratedId) {
    const Device device;
    BingoPreferences preferences;
    const std::string first = DeviceInfoId(device, preferences).Get();
    EXPECT_THAT(first,
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_EQ(DeviceInfoId(device, preferences).Get(), first);
}

}  // namespace bingo
