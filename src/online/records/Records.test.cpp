#include <gtest/gtest.h>

#include "foundation/fields/Convert.h"
#include "online/records/Account.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnEventDefinition.h"
#include "online/records/BnSocialPlatform.h"
#include "online/records/DailyReward.h"
#include "online/records/HealthCheck.h"
#include "online/records/Iap.h"
#include "online/records/ItemTx.h"
#include "online/records/Match.h"

namespace bingo {

// Two members of the same type in the wrong order compile, but their FIELDS line throws when first used.
TEST(Records, AllHaveValidFields) {
    EXPECT_GT(ReflectionCache::Records().size(), 500u);
    for (const TypeGetter fields : ReflectionCache::Records())
        EXPECT_NO_THROW(fields());
}

TEST(Records, SerialiseAsTheServicesExpect) {
    EXPECT_EQ(ToJson(RunItemTxRequest{.id = "42", .version = -1, .runCount = 1}),
              R"({"id":"42","version":-1,"itemTxParamInputByItemDefId":null,"runCount":1})");

    RepairStreakByWatchAdRequest repair;
    repair.provider = PurchaseClientType::VUNGLE;
    EXPECT_EQ(ToJson(repair), R"({"provider":"VUNGLE","wadPayload":null,)"
                              R"("loginLocalTime":"0001-01-01T00:00:00.0000000Z","friendCount":null})");

    EXPECT_NE(ToJson(PurchaseResult{.price = 4, .exchangeRateToUSD = 0.5}).find(R"("priceInUSD":2.0,)"),
              std::string::npos);
    EXPECT_EQ(ToJson(SubmitMatchReportRequest::PlayerStat{.userId = "42"}),
              R"({"outcome":"None","userId":"42","stats":null,"user_id":42})");
    EXPECT_EQ(SubmitMatchReportRequest::PlayerStat{.userId = "nobody"}.user_id(), 0);
    EXPECT_EQ(ToJson(Stat::FromDictionary({})), "[]");
    EXPECT_EQ(ToString(SupportedClientVersion{"Ios", 7}),
              "SupportedClientVersion:{ClientType:[Ios];MinVersion:[7]}");
    EXPECT_TRUE(FromJson<ItemTxResponse>("{}").txOutput->txInstanceOutputs.IsAbsent());
}

TEST(ItemTx, CopiesAllButIsDestroyed) {
    ItemInstanceDto instance{.id = 1, .isDestroyed = false};
    Update(instance, {.id = 2, .quantity = 5, .isDestroyed = true, .changeNumber = 9});
    EXPECT_EQ(instance.id, 2);
    EXPECT_EQ(instance.changeNumber, 9);
    EXPECT_FALSE(instance.isDestroyed);
    EXPECT_FALSE(Clone({.isDestroyed = true}).isDestroyed);
}

TEST(ItemTx, TreatsReachedLimitsAsSuccess) {
    std::string successes;
    for (const auto& [name, value] : TypeOf<ItemTxResult>().Names)
        if (IsSuccessful(ItemTxResult(value)))
            successes += std::to_string(value) + " ";
    EXPECT_EQ(successes, "0 23 24 25 26 27 28 29 30 ");

    const GetInventoryResponse inventory{
        {{.itemDef_id = 13, .quantity = 3}, {.itemDef_id = 13, .quantity = 5}}};
    EXPECT_EQ(GetQuantityByItemDefID(inventory, 13), 3);
    EXPECT_EQ(GetQuantityByItemDefID(inventory, 18), 0);
}

TEST(UserDto, ListsPresentIdentities) {
    const auto user = std::make_shared<UserDto>();
    EXPECT_TRUE(GetExternalIdentities(user).empty());
    user->email = "frog@pond.example";
    user->facebookUserId = "7";
    user->steamUserId = "";
    user->isPasswordSet = true;
    std::string identities;
    for (const ExternalIdentityDto& identity : GetExternalIdentities(user))
        identities += identity.provider + " " + identity.id + ";";
    EXPECT_EQ(identities, "Email frog@pond.example;Facebook 7;Steam ;");
}

TEST(BnChallenge, ExpiresExactlyAfterItsDuration) {
    const Date start = FromUnixTime(1'600'000'000);
    const BnChallengeDto challenge{.DateStarted = start, .MinutesDuration = 60};
    EXPECT_FALSE(IsExpired(challenge, start + std::chrono::seconds(3599)));
    EXPECT_TRUE(IsExpired(challenge, start + std::chrono::seconds(3600)));
    EXPECT_EQ(GetTimeRemaining(challenge, start + std::chrono::minutes(30)), std::chrono::minutes(30));
}

TEST(CollectionTools, KeepTheLastValueOfAKey) {
    using socialplatform::CollectionTools;
    Map<int, int> values;
    CollectionTools::Zip<int, int>({5, 7, 5, 9}, {1, 2, 3}, values);
    CollectionTools::Zip<int>({8, 4, 6}, values);
    List<int> pairs;
    CollectionTools::Unzip(values, pairs);
    EXPECT_EQ(ToJson(pairs), "[5,3,7,2,8,4]");
}

TEST(BnEventRoomSeriesData, ReturnsNullAfterTheLastRoom) {
    const BnEventRoomSeriesData series{{{.chapterId = 3}}};
    EXPECT_EQ(GetRoomSetup(series, 0)->chapterId, 3);
    EXPECT_FALSE(GetRoomSetup(series, 1));
    EXPECT_THROW(GetRoomSetup(series, -1), std::out_of_range);
}

}  // namespace bingo
