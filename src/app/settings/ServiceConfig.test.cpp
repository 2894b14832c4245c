#include "app/settings/ServiceConfig.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

TEST(ServiceConfig, PrefersOverridesThenFallbacksThenBuiltIn) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "Config.csv", "key,notes,client\na,,from file\nempty,,\n");
    ManualConfigProvider first;
    first.Config = {{"a", "first"}, {"b", "first"}, {"c", "first"}};
    ManualConfigProvider second;
    second.Config = {{"a", "second"}, {"b", "second"}};

    ServiceConfig config("key,client\na,built in\nb,built in\nc,built in\nd,old\nd,built in\nempty,full\n",
                         folder / "Config.csv");
    config.AddFallback(first, "First");
    config.AddFallback(second, "Second");
    EXPECT_EQ(config.Query("a", "default"), "default");

    config.Init();
    EXPECT_EQ(config.Query("a", "default"), "from file");
    EXPECT_EQ(config.Query("b", "default"), "second");
    EXPECT_EQ(config.Query("c", "default"), "first");
    EXPECT_EQ(config.Query("d", "default"), "built in");
    EXPECT_EQ(config.Query("empty", "default"), "");
    EXPECT_EQ(config.Query("e", "default"), "default");
}

TEST(ServiceConfig, ToleratesBrokenTables) {
    const LogTest log;
    const ThrowAwayFolder folder;
    WriteFile(folder / "Config.csv", "");
    ServiceConfig config("key,client\nshort\nlast,", folder / "Config.csv");
    config.Init();
    EXPECT_TRUE(config.IsAvailable());
    EXPECT_EQ(config.Query("short", "default"), "");
    EXPECT_EQ(config.Query("last", "default"), "");
    EXPECT_THAT(log.Texts, testing::ElementsAre(testing::HasSubstr("no column \"client\"")));
}

TEST(ServiceConfig, MalformedValuesGiveTheDefault) {
    const LogTest log;
    ManualConfigProvider config;
    config.Config = {{"Timing_Popup_Delay", "1.5"}, {"Social_PostLoadInviteMax", "two"}, {"empty", ""}};
    EXPECT_EQ(config.QueryAsJson("Timing_Popup_Delay", 3.0), 1.5);
    EXPECT_EQ(config.QueryAsJson("Social_PostLoadInviteMax", 1), 1);
    EXPECT_EQ(config.QueryAsJson("empty", 4), 4);
    EXPECT_EQ(config.QueryAsJson("unknown", 5), 5);
    EXPECT_THAT(log.Texts, testing::ElementsAre(testing::HasSubstr("Social_PostLoadInviteMax is \"two\""),
                                                testing::HasSubstr("using 4")));
}

TEST(ConfigProvider, ReadsNumbersAsPeopleWriteThem) {
    ManualConfigProvider config;
    config.Config = {{"half", ".5"}, {"three", "+3"}, {"quoted", "\"4\""}};
    EXPECT_EQ(config.QueryAsJson("half", 1.f), 0.5f);
    EXPECT_EQ(config.QueryAsJson("three", 1), 3);
    EXPECT_EQ(config.QueryAsJson("quoted", 1), 4);
}

}  // namespace bingo
