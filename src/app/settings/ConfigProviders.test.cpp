#include "app/settings/ConfigProviders.h"

#include <gmock/gmock.h>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

TEST(CsvConfigProvider, AnswersFromTheSelectedColumn) {
    CsvConfigProvider config;
    config.Load("key,client,test\nspeed,1,9\n,no,key\n");
    EXPECT_TRUE(config.TrySelect("test"));
    EXPECT_THAT(config.Config,
                testing::ElementsAre(testing::Pair("key", "test"), testing::Pair("speed", "9")));
    EXPECT_FALSE(config.TrySelect("Client"));
    EXPECT_FALSE(config.TryQuery("speed"));
}

TEST(JsonConfigProvider, ReturnsValuesAsText) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "config.json",
              R"({"client":{"name":"Garden","count":25,"on":true,"none":null},"odd":1})");
    JsonConfigProvider config;
    config.Load(folder / "config.json");
    EXPECT_FALSE(config.TryQuery("name")) << "nothing is selected";
    EXPECT_TRUE(config.TrySelect("client"));
    EXPECT_FALSE(config.TrySelect("server"));
    for (const auto& [key, text] :
         {std::pair("name", "Garden"), {"count", "25"}, {"on", "true"}, {"none", ""}, {"other", "?"}})
        EXPECT_EQ(config.Query(key, "?"), text);
    EXPECT_TRUE(config.TrySelect("odd"));
    EXPECT_FALSE(config.TryQuery("name"));

    WriteFile(folder / "broken.json", "{");
    for (const char* name : {"broken.json", "missing.json"})
        EXPECT_THAT([&] { config.Load(folder / name); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(name)));
}

TEST(VersionConfigProvider, AnswersOnlyItsThreeKeys) {
    VersionConfigProvider config;
    config.Version = {.Code = 7, .Source = 8, .Name = "1.2"};
    EXPECT_EQ(config.TryQuery("version.Code"), "7");
    EXPECT_EQ(config.TryQuery("version.Source"), "8");
    EXPECT_EQ(config.TryQuery("version.Name"), "1.2");
    EXPECT_FALSE(config.TryQuery("version.code"));
}

TEST(IConfigProvider, DistinguishesEmptyFromUnknown) {
    ManualConfigProvider config;
    config.Config = {{"count", "25"}, {"empty", ""}};
    std::string values;
    for (const char* key : {"count", "empty", "unknown"})
        config.QueryThen(key, [&](const std::string& value) { values += "[" + value + "]"; });
    EXPECT_EQ(values, "[25]");

    EXPECT_EQ(config.QueryAsPrimitive("count", 1), 25);
    EXPECT_EQ(config.QueryAsPrimitive("empty", 1), std::nullopt);
    EXPECT_EQ(config.QueryAsPrimitive("unknown", 1), 1);
}

}  // namespace bingo
