#include <gtest/gtest.h>

#include "foundation/fields/Convert.h"

namespace bingo {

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

TEST(Fields, OwnFieldsComeBeforeInheritedOnes) {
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

TEST(Fields, ComputedMembersAreWrittenButNotRead) {
    const auto purchase =
        FromJson<Purchase>(R"({"price":4,"exchangeRate":0.5,"priceInUSD":{"odd":[9]},"cookie":"c"})");
    EXPECT_EQ(ToJson(purchase), R"({"price":4.0,"exchangeRate":0.5,"priceInUSD":2.0,"cookie":"c"})");
}

class Node {
  public:
    using Family = Node;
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

TEST(Fields, CreatesClassesOfAnAbstractBaseByName) {
    EXPECT_FALSE(ReflectionCache::FindDerivedTypes<Node>().contains("Node"));
    const Class<Node>& wait = ReflectionCache::FindDerivedTypes<Node>().at("WaitNode");
    const std::unique_ptr<Node> node = wait.Make();
    for (const auto& [name, text] : {std::pair("Milliseconds", "250"), std::pair("Key", "k")}) {
        const MemberEntry* field = wait.Fields().Find(name);
        EXPECT_TRUE(FromText(field->ValueType(), field->In(dynamic_cast<void*>(node.get())), text));
    }
    EXPECT_EQ(node->Tick(), 250);
    EXPECT_EQ(node->Key, "k");
}

TEST(ReflectionCache, FindsTypesByName) {
    EXPECT_EQ(ReflectionCache::GetTypeEntry("User"), &TypeOf<User>());
    EXPECT_EQ(ReflectionCache::GetTypeEntry("int"), &TypeOf<std::int32_t>());
    EXPECT_EQ(ReflectionCache::GetTypeEntry("long?"), &TypeOf<std::optional<std::int64_t>>());
    for (const char* unknown : {"user", "User?", "string", "?", ""})
        EXPECT_EQ(ReflectionCache::GetTypeEntry(unknown), nullptr) << unknown;
}

}  // namespace bingo
