#include <gtest/gtest.h>

#include <limits>

#include "foundation/Vector2.h"
#include "foundation/fields/Convert.h"

namespace bingo {

ENUM(Outcome, None, HttpClientError = -100, HttpOk = 200, Later, Far = 70002)

struct Item {
    std::int64_t id = 0;
    Text name;
    std::shared_ptr<Item> next;
};
FIELDS(Item, id, name, next)

struct Order {
    std::int64_t userId = 0;
    double price = 0;
    Text empty;
    Text note = "hi";
    List<std::shared_ptr<Item>> items;
    List<std::int32_t> pattern;
    Map<std::string, Text> tags;
    Map<std::int64_t, Item> byId;
    std::optional<std::int32_t> level;
    Outcome outcome = Outcome::None;
    Date when;
    Item first;
};
FIELDS(Order, userId, price, empty, note, items, pattern, tags, byId, level, outcome, when, first)

TEST(Json, KeepsOrderAndAbsentValues) {
    Order order{.userId = 5'000'000'000, .price = 2.5, .empty = "", .level = 3, .outcome = Outcome::Far};
    order.items = {std::make_shared<Item>(Item{7, "x", nullptr}), nullptr};
    order.tags["z"] = "1";
    order.tags["a"] = {};
    order.byId[1001].id = 3;
    order.when.Ticks = 638'000'000'000'000'001;

    const std::string text =
        R"({"userId":5000000000,"price":2.5,"empty":"","note":"hi",)"
        R"("items":[{"id":7,"name":"x","next":null},null],"pattern":null,"tags":{"z":"1","a":null},)"
        R"("byId":{1001:{"id":3,"name":null,"next":null}},"level":3,"outcome":"Far",)"
        R"("when":"2022-09-28T22:13:20.0000001Z","first":{"id":0,"name":null,"next":null}})";
    EXPECT_EQ(ToJson(order), text);
    EXPECT_EQ(ToJson(FromJson<Order>(text)), text);
}

TEST(Json, WritesValues) {
    const std::pair<std::string, std::string> cases[] = {
        {ToJson(true), "true"},
        {ToJson<std::int8_t>(-7), "-7"},
        {ToJson<std::uint64_t>(18446744073709551615u), "18446744073709551615"},
        {ToJson(List<std::uint8_t>{0, 255}), "[0,255]"},
        {ToJson(u'é'), R"("\u00e9")"},
        {ToJson(0.1f), "0.1"},
        {ToJson(3.0f), "3.0"},
        {ToJson(1234567.0f), "1234567.0"},
        {ToJson(12345678.0f), "1.234568E+07"},
        {ToJson(1e7f), "1E+07"},
        {ToJson(0.1 + 0.2), "0.3"},
        {ToJson(1e15), "1E+15"},
        {ToJson(0.0001), "0.0001"},
        {ToJson(0.00001), "1E-05"},
        {ToJson(std::numeric_limits<double>::quiet_NaN()), "null"},
        {ToJson(Text()), "null"},
        {ToJson(Text("\"\\/\t\v é😀~\x7F")), R"("\"\\\/\t\u000b \u00e9\ud83d\ude00~\u007f")"},
        {ToJson(Text("\xFF")), R"("\ufffd")"},  // not UTF-8
        {ToJson(List<std::int32_t>(std::vector<std::int32_t>())), "[]"},
        {ToJson(Map<Outcome, double>({{Outcome::HttpOk, 2}})), R"({"HttpOk":2.0})"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
    EXPECT_THROW(ToJson(Outcome(5)), std::out_of_range);
}

TEST(Json, ReadsWhatTheServicesSend) {
    const auto order = FromJson<Order>(
        "\xEF\xBB\xBF"
        R"( { "first" : {"name":"\u00E9\ud83d\ude00 é"}, "userId":"12",
        "price":3, "junk":[1.5e-3,{"a":[],"7":null,7:false}], "outcome":-100, "byId":{1001:{"id":4},"1002":{}},
        "when":null, "note":null, "pattern":[], "tags":{"a":"1","a":"2"}, "level":null } )");
    EXPECT_EQ(order.userId, 12);
    EXPECT_EQ(order.price, 3);
    EXPECT_EQ(order.first.name, "é😀 é");
    EXPECT_EQ(order.outcome, Outcome::HttpClientError);
    EXPECT_EQ(order.byId.Find(1001)->id, 4);
    EXPECT_TRUE(order.byId.ContainsKey(1002));
    EXPECT_TRUE(order.note.IsAbsent());
    EXPECT_FALSE(order.pattern.IsAbsent());
    EXPECT_EQ(*order.tags.Find("a"), "2");
}

TEST(Json, ReportsThePositionOfErrors) {
    const std::pair<std::string, std::string> cases[] = {
        {"", "position 0: expected '{'"},
        {"null", "position 0: expected a value"},
        {"[x", "position 0: expected '{'"},
        {"{\"userId\":4x}", "position 11: expected '}'"},
        {"{\"userId\":1.0}", "position 10: expected a whole number, not 1.0"},
        {"{\"userId\":\"\"}", "position 10: expected a whole number, not \"\""},
        {"{\"level\":5000000000}", "position 9: expected a whole number, not 5000000000"},
        {"{\"price\":01}", "position 10: expected '}'"},
        {"{\"price\":.5}", "position 9: expected a value"},
        {"{\"note\":5}", "position 8: expected a text, not 5"},
        {"{\"outcome\":\"httpok\"}",
         "position 11: expected one of None, HttpClientError, HttpOk, Later, Far, not \"httpok\""},
        {"{\"byId\":{\"x\":{}}}", "position 9: bad key"},
        {"{\"items\":3}", "position 9: expected '['"},
        {"{\"items\":[null,]}", "position 15: expected '{'"},
        {"{\"userId\":1", "position 11: expected '}'"},
        {"{\"note\":\"abc", "position 12: unfinished text"},
        {"{\"note\":\"a\nb\"}", "position 10: control character in a text"},
        {"{\"note\":\"\\x\"}", "position 10: bad escape"},
        {"{\"note\":\"\\u12", "position 11: bad escape"},
        {"{} {}", "position 3: unexpected text after the value"},
        {"{\"junk\":" + std::string(100'000, '['), "position 208: too deep"},
    };
    for (const auto& [text, message] : cases) {
        try {
            FromJson<Order>(text);
            ADD_FAILURE() << "accepted " << text;
        } catch (const std::runtime_error& error) {
            EXPECT_EQ(error.what(), "JSON, " + message) << text;
        }
    }
}

TEST(Json, RejectsInvalidItemsOfLists) {
    for (const char* text : {"[x", "[1,x]", "[", "[tree]", "[-]"}) {
        EXPECT_THROW(FromJson<Value>(text), std::runtime_error) << text;
        EXPECT_THROW(FromJson<List<int>>(text), std::runtime_error) << text;
    }
}

TEST(Json, ReplacesInvalidUtf8) {
    EXPECT_EQ(FromJson<Text>("\"Zoë 🎱\""), "Zoë 🎱");
    EXPECT_EQ(FromJson<Text>("\"Zo\xEB\""), "Zo\uFFFD");
    EXPECT_EQ(FromJson<Text>(R"("\ud83d!")"), "\uFFFD!");
}

TEST(Json, ReadsUpToTwoHundredLevels) {
    const auto nested = [](std::size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    EXPECT_EQ(ToJson(FromJson<Value>(nested(200))), nested(200));
    EXPECT_THROW(FromJson<Value>(nested(201)), std::runtime_error);
}

TEST(Json, RecordMayBeSentAsItsText) {
    EXPECT_EQ(FromJson<Vector2>(R"("120,40")"), FromJson<Vector2>(R"({"X":120,"Y":40})"));
}

TEST(Value, HoldsAnyJson) {
    const std::string text =
        R"({"store":{"minVersion":41,"big":4294967296},"list":[1.5,3.0,true,null,"x",[]],"none":null})";
    const auto meta = FromJson<Value>(text);
    EXPECT_EQ(meta["store"]["minVersion"].ValueOr(0), 41);
    EXPECT_EQ(meta["store"]["missing"]["deeper"].ValueOr("none"), "none");
    EXPECT_EQ(ToJson(meta), text);
    EXPECT_EQ(FromJson<Value>("18446744073709551616").ValueOr(0.0), 18446744073709551616.0);
}

TEST(Json, TinyNumbersBecomeZero) {
    EXPECT_EQ(ToJson(FromJson<List<float>>("[1e-50,2,-1e-99999]")), "[0.0,2.0,0.0]");
    EXPECT_EQ(FromJson<Value>("1e-400").ValueOr(1.0), 0);
    for (const char* huge : {"1e50", "-1e99999"})
        EXPECT_THROW(FromJson<float>(huge), std::runtime_error) << huge;
}

TEST(Json, FloatInAValueKeepsSevenDigits) {
    EXPECT_EQ(ToJson(Value(0.1f)), "0.1");
    EXPECT_EQ(ToJson(Value(12345678.f)), "1.234568E+07");
    EXPECT_EQ(Value(0.5f).ValueOr(0.0), 0.5);
}

}  // namespace bingo
