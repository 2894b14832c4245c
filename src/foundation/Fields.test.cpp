#include <gtest/gtest.h>

#include "foundation/Convert.h"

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

TEST(Json, KeepsOrderAbsenceAndEscapes) {
    Order order{.userId = 5'000'000'000, .price = 2.5, .empty = "", .level = 3, .outcome = Outcome::Far};
    order.items = {std::make_shared<Item>(Item{7, "é\"\n", nullptr}), nullptr};
    order.tags["z"] = "1";
    order.tags["a"] = {};
    order.byId[1001].id = 3;
    order.when.Ticks = 638'000'000'000'000'001;

    const std::string text =
        R"({"userId":5000000000,"price":2.5,"empty":"","note":"hi",)"
        R"("items":[{"id":7,"name":"é\"\u000a","next":null},null],"pattern":null,"tags":{"z":"1","a":null},)"
        R"("byId":{"1001":{"id":3,"name":null,"next":null}},"level":3,"outcome":"Far",)"
        R"("when":"2022-09-28T22:13:20.0000001Z","first":{"id":0,"name":null,"next":null}})";
    EXPECT_EQ(ToJson(order), text);
    EXPECT_EQ(ToJson(FromJson<Order>(text)), text);
}

TEST(Json, TakesWhatServicesSend) {
    const auto order = FromJson<Order>(R"( { "first" : {"name":"\u00e9\ud83d\ude00"}, "userId":"12",
        "junk":[1,{"a":[]}], "outcome":-100, "byId":{1001:{"id":4}}, "note":null, "pattern":[] } )");
    EXPECT_EQ(order.userId, 12);
    EXPECT_EQ(order.first.name, "é😀");
    EXPECT_EQ(order.outcome, Outcome::HttpClientError);
    EXPECT_EQ(order.byId.Find(1001)->id, 4);
    EXPECT_TRUE(order.note.IsAbsent());
    EXPECT_FALSE(order.pattern.IsAbsent());
}

TEST(Json, SaysWhereItIsBroken) {
    const std::pair<std::string, std::string> cases[] = {
        {"", "position 0: expected '{'"},
        {"[x", "position 0: expected '{'"},
        {"{\"userId\":4x}", "position 12: bad value \"4x\""},
        {"{\"items\":3}", "position 9: expected '['"},
        {"{\"userId\":1", "position 11: expected '}'"},
        {"{\"note\":\"abc", "position 12: expected '\"'"},
        {"{\"note\":\"\\u12", "position 11: bad escape"},
        {"{} {}", "position 3: unexpected text after the value"},
        {"{\"junk\":" + std::string(100'000, '['), "position 208: too deep"},
    };
    for (const auto& [text, message] : cases) {
        try {
            FromJson<Order>(text);
            ADD_FAILURE() << "accepted " << text;
        } catch (const std::runtime_error& error) {
            EXPECT_EQ(error.what(), "JSON, " + message);
        }
    }
}

TEST(Json, ReadsWhatHasNoRecord) {
    const std::string text = R"({"store":{"minVersion":41,"big":4294967296},"list":[1.5,true,null,"x",[]]})";
    const auto meta = FromJson<Value>(text);
    EXPECT_EQ(meta["store"]["minVersion"].ValueOr(0), 41);
    EXPECT_EQ(meta["store"]["missing"]["deeper"].ValueOr("none"), "none");
    EXPECT_EQ(ToJson(meta), text);
}

struct UserInfo {
    std::int64_t userId = 0;
    Text name;
};
FIELDS(UserInfo, userId, name)

struct User : UserInfo {
    Text email;
    bool isPaid = false;
};
FIELDS(User, BASE(UserInfo), email, isPaid)

TEST(Fields, OwnComeBeforeInherited) {
    User user;
    user.userId = 4;
    user.email = "e";
    EXPECT_EQ(ToJson(user), R"({"email":"e","isPaid":false,"userId":4,"name":null})");
    EXPECT_EQ(FromJson<User>(ToJson(user)).userId, 4);
}

struct Purchase {
    float price = 0;
    float exchangeRate = 0;
    float priceInUSD() const { return price * exchangeRate; }
    Text cookie;
};
FIELDS(Purchase, price, exchangeRate, GET(priceInUSD), cookie)

TEST(Fields, ComputedMemberIsWrittenAndSkippedOnReading) {
    const auto purchase =
        FromJson<Purchase>(R"({"price":4,"exchangeRate":0.5,"priceInUSD":{"odd":[9]},"cookie":"c"})");
    EXPECT_EQ(ToJson(purchase), R"({"price":4,"exchangeRate":0.5,"priceInUSD":2,"cookie":"c"})");
}

class Node {
  public:
    using Family = Node;
    static ClassMap<Node>& Classes() {
        static ClassMap<Node> classes;
        return classes;
    }
    virtual ~Node() = default;
    virtual int Tick() = 0;
    Text Key;
};
FIELDS(Node, Key)

class WaitNode : public Node {
  public:
    int Tick() override { return int(Milliseconds); }

  protected:
    std::int64_t Milliseconds = 0;
};
FIELDS(WaitNode, BASE(Node), Milliseconds)

TEST(Fields, ClassIsMadeByNameAndItsBaseMayBeAbstract) {
    EXPECT_FALSE(Node::Classes().contains("Node"));
    const Class<Node>& wait = Node::Classes().at("WaitNode");
    const std::unique_ptr<Node> node = wait.Make();
    for (const auto& [name, text] : {std::pair("Milliseconds", "250"), std::pair("Key", "k")}) {
        const MemberEntry* field = wait.Fields().Find(name);
        EXPECT_TRUE(FromText(field->ValueType(), field->In(dynamic_cast<void*>(node.get())), text));
    }
    EXPECT_EQ(node->Tick(), 250);
    EXPECT_EQ(node->Key, "k");
}

TEST(Date, IsReadInFullAndInPart) {
    const std::pair<const char*, const char*> dates[] = {
        {"2024-02-29", "2024-02-29T00:00:00.0000000Z"},
        {"2024-02-29T18:30:05.25Z", "2024-02-29T18:30:05.2500000Z"},
        {"0001-01-01T00:00:00", "0001-01-01T00:00:00.0000000Z"},
        {"2023-02-29", ""},
        {"2024-02-29T25:00:00", ""},
        {"soon", ""},
    };
    for (const auto& [text, expected] : dates) {
        Date date;
        const bool isDate = DateFromText(text, date);
        EXPECT_EQ(isDate ? DateToText(date) : "", expected) << text;
    }
}

TEST(Csv, FillsRowsByColumnNames) {
    const std::vector<Item> rows = FromCsv<Item>("id,unknown,name\n1,3,one\n2,,\n");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].name, "one");
    EXPECT_TRUE(rows[1].name.IsAbsent());
    EXPECT_THROW(FromCsv<Item>("id\nx\n"), std::runtime_error);
}

}  // namespace bingo
