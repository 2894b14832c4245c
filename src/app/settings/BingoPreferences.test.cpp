#include "app/settings/BingoPreferences.h"

#include <gtest/gtest.h>

#include "app/settings/ServiceMetric.h"

namespace bingo {

TEST(BingoPreferences, KeepsValuesOfEachType) {
    BingoPreferences preferences;
    preferences.Set("volume.Music", false);
    preferences.Set("account.birthYear", 1984);
    preferences.Set("speed", 0.5f);
    preferences.Set("locale", "fr-CA");
    EXPECT_FALSE(preferences.Get("volume.Music", true));
    EXPECT_EQ(preferences.Get<int>("account.birthYear"), 1984);
    EXPECT_EQ(preferences.Get<float>("speed"), 0.5f);
    EXPECT_EQ(preferences.Get<Text>("locale"), "fr-CA");

    EXPECT_TRUE(preferences.Get<bool>("account.birthYear"));  // a bool is an int
    EXPECT_TRUE(preferences.Unset("locale"));
    EXPECT_FALSE(preferences.Unset("locale"));
    EXPECT_TRUE(preferences.Get<Text>("locale").IsAbsent());
}

TEST(ServiceMetric, CountRestartsEachDay) {
    BingoPreferences preferences;
    Clock clock;
    clock.SetUtcNow(FromUnixTime(86400 * 17000 - 1));
    ServiceMetric metric(preferences, clock, [] { return 0x100000007; });
    const auto watch = [&] {
        metric.SetMetricCount("WatchAd_DayLast", "WatchAd_DayCount", metric.GetMetricDay(), 1);
        return metric.GetMetricCount("WatchAd_DayLast", "WatchAd_DayCount", metric.GetMetricDay());
    };
    EXPECT_EQ(watch(), 1);
    EXPECT_EQ(watch(), 2);
    clock.SetUtcNow(FromUnixTime(86400 * 17000));
    EXPECT_EQ(watch(), 1);
    EXPECT_EQ(metric.GetMetricCurrentMatch(), 7);
}

}  // namespace bingo
