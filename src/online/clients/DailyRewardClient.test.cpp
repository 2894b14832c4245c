#include "online/clients/DailyRewardClient.h"

#include <gmock/gmock.h>

#include "foundation/saving/ThrowAwayFolder.h"
#include "online/clients/ClientCache.h"
#include "online/request/RequestTest.h"

namespace bingo {
namespace {

constexpr auto WholeStart =
    R"({"policyName":"default","cacheHash":{"days":"a"},"dayOfWeekRewardTableEntryId":4,
    "currentUserState":{"loginSequence":2},"cacheUpdateData":{
    "policies":[{"id":1,"name":"other"},{"id":2,"name":"default"}],
    "sequenceData":[{"policy_id":1,"streakSequence":1},{"policy_id":2,"streakSequence":2}],
    "dayOfWeekData":[{"policy_id":2,"dayOfWeek":6}],
    "friendBonuses":[{"policy_id":1},{"policy_id":2,"maxFriends":4}],
    "rewardTableEntries":[{"id":1,"rewardTable_id":9},{"id":2,"rewardTable_id":9}]}})";

class DailyRewardClientTest : public RequestTest {
  protected:
    static StartDailyRewardResponse Read(const char* json) {
        return FromJson<StartDailyRewardResponse>(json);
    }
    static void ExpectTables(const DailyRewardCache& cache) {
        EXPECT_EQ(cache.Policy->id, 2);
        EXPECT_THAT(cache.sequenceByLength, testing::ElementsAre(testing::Key(2)));
        EXPECT_THAT(cache.dayOfWeek, testing::ElementsAre(testing::Key(6)));
        EXPECT_EQ(cache.friendBonuses.size(), 1u);
        EXPECT_EQ(cache.rewardTableEntriesByTable.at(9).size(), 2u);
    }

    DailyRewardClient Client{Factory, Time, nullptr, nullptr};
};

TEST_F(DailyRewardClientTest, MasksTheFriendCount) {
    Time.SetUtcNow(FromUnixTimeMilliseconds(0x1000 * 1000 - 400));
    Factory.StartSession("4294967313", "secret", "session", "salt", "01:00:00");  // 2^32 + 0x11
    Client.Start(3, "default").Execute();
    EXPECT_THAT(Sent().Body, testing::HasSubstr(R"("cacheHash":{})"));
    const ObfuscatedFriendCount sent = *FromJson<StartDailyRewardRequest>(Sent().Body).friendCount;
    EXPECT_EQ(sent.crc, 0x1011u);
    EXPECT_EQ(sent.payload, 0x1012u);
    EXPECT_EQ(sent.signature, 0x0000101100001012u);
}

TEST_F(DailyRewardClientTest, KeepsTablesUntilTheyAreReplaced) {
    Client.Start(0, "default").Execute();
    Respond(WholeStart);
    ExpectTables(Client.Cache());
    EXPECT_EQ(Client.Cache().DayOfWeekRewardTableEntryId, 4);
    EXPECT_FALSE(Client.Cache().rewardWasCollected);

    Client.RepairStreakUsingItemTx(0).Execute();
    Respond(R"({"currentUserState":{"loginSequence":3}})");
    EXPECT_EQ(Client.Cache().UserState->loginSequence, 3);
    EXPECT_EQ(Client.Cache().DayOfWeekRewardTableEntryId, std::nullopt);

    Client.Start(
        Read(R"({"policyName":"default","cacheUpdateData":{"policies":[{"id":2,"name":"default"}]}})"));
    ExpectTables(Client.Cache());
    EXPECT_THROW(Client.Start(Read(R"({"policyName":"default"})")), std::runtime_error);
}

TEST_F(DailyRewardClientTest, FillsInMissingTablesFromTheCache) {
    const ThrowAwayFolder folder;
    ClientCache disk("7", folder.Path()), ofAnother("8", folder.Path());
    DailyRewardClient(Factory, Time, nullptr, nullptr, &disk).Start(Read(WholeStart));

    DailyRewardClient later(Factory, Time, nullptr, nullptr, &disk);
    later.Start(Read(R"({"policyName":"default"})"));
    ExpectTables(later.Cache());
    EXPECT_EQ(ToJson(*disk.LoadCacheHash()), R"({"days":"a"})");

    DailyRewardClient other(Factory, Time, nullptr, nullptr, &ofAnother);
    EXPECT_THROW(other.Start(Read(R"({"policyName":"default"})")), std::runtime_error);
}

}  // namespace
}  // namespace bingo
