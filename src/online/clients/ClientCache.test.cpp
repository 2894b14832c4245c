#include "online/clients/ClientCache.h"

#include <gmock/gmock.h>

#include "foundation/saving/ThrowAwayFolder.h"
#include "online/records/Account.h"
#include "online/records/ItemTx.h"

namespace bingo {
namespace {

using testing::UnorderedElementsAre;

class ClientCacheTest : public testing::Test {
  protected:
    static ItemInstanceDto Item(int id, int quantity, int changeNumber, bool isDestroyed = false) {
        return {.id = id, .quantity = quantity, .isDestroyed = isDestroyed, .changeNumber = changeNumber};
    }
    // Merges items into the stored ones, and returns the resulting quantities.
    std::vector<int> Merge(const List<ItemInstanceDto>& delta) {
        Cache.SavePartial(
            "items", delta, [](const auto& item) { return item.id; },
            [](const auto& a, const auto& b) { return a.changeNumber > b.changeNumber; },
            [](const auto& item) { return item.isDestroyed; });
        const auto stored = Cache.Load<List<ItemInstanceDto>>("items");
        std::vector<int> quantities;
        for (const ItemInstanceDto& item : *stored)
            quantities.push_back(item.quantity);
        return quantities;
    }

    ThrowAwayFolder Folder;
    ClientCache Cache{"7", Folder / "cache"};
};

TEST_F(ClientCacheTest, KeepsEntriesForEachUserBetweenRuns) {
    Cache.Save("name", Text("Otter"));
    Cache.Save("name", Text());
    ClientCache next("8", Folder / "cache");
    EXPECT_FALSE(next.Load<Text>("name"));

    LoginResponse login;
    login.user = std::make_shared<UserDto>();
    login.user->id = "7";
    next.OnUserLogin(login);
    EXPECT_EQ(next.Load<Text>("name"), "Otter");
    EXPECT_THROW(ClientCache("seven", Folder / "cache"), std::invalid_argument);
}

TEST_F(ClientCacheTest, MergesRecordsByKeyAndKeepsTheNewer) {
    EXPECT_THAT(Merge({Item(1, 10, 1), Item(2, 20, 1), Item(3, 30, 1, true)}),
                UnorderedElementsAre(10, 20, 30));
    EXPECT_THAT(Merge({Item(1, 11, 1, true), Item(2, 22, 9), Item(2, 21, 2), Item(4, 40, 1)}),
                UnorderedElementsAre(10, 21, 30, 40));
    EXPECT_THAT(Merge({Item(1, 12, 2, true), Item(5, 50, 1, true)}), UnorderedElementsAre(21, 30, 40));
    EXPECT_THROW(Merge({}), std::invalid_argument);
}

TEST_F(ClientCacheTest, KeepsHashesOfOtherTables) {
    EXPECT_FALSE(Cache.LoadCacheHash());
    Cache.SaveCacheHash(FromJson<ClientCache::CacheHash>(R"({"a":"1","b":"1"})"));
    Cache.SaveCacheHash(FromJson<ClientCache::CacheHash>(R"({"b":"2","c":"2"})"));
    EXPECT_EQ(ToJson(*Cache.LoadCacheHash()), R"({"a":"1","b":"2","c":"2"})");
}

}  // namespace
}  // namespace bingo
