#include "online/clients/GiftingClient.h"

#include <gmock/gmock.h>

#include "online/clients/ItemTxClient.h"
#include "online/request/RequestTest.h"

namespace bingo {
namespace {

using namespace std::chrono_literals;
using enum GiftResult;
using testing::ElementsAre;

constexpr auto StartResponse = R"({"result": "Success",
    "giftDefs": [{"id": 500}, {"id": 510, "unlockedBy_itemDef_id": 13}, {"id": 520, "requiresGiftCard": true}],
    "giftDefTags": [{"id": 1}, {"id": 2}, {"id": 3}],
    "giftDef_giftDefTags": [{"giftDef_id": 500, "giftDefTag_id": 1}, {"giftDef_id": 500, "giftDefTag_id": 3}],
    "giftThrottles": [{"id": 1, "giftDef_id": -1, "waitTimeGift": 60}, {"id": 2, "giftDef_id": 500}],
    "giftBacks": [{"in_giftDef_id": 500, "out_giftDef_id": 510}, {"in_giftDef_id": 510}],
    "gifts": {"gifts": [{"id": 13}, {"id": 11}, {"id": 12}], "giftSenders": [{"id": "7"}],
              "giftCards": [{"id": 1}, {"id": 2}]}})";

class GiftingClientTest : public RequestTest {
  protected:
    GiftingClientTest() {
        Items.CacheItemTxData({.itemDefs = {{.id = 13}}});
        Client.StartSystem().Execute();
        Respond(StartResponse);
    }

    std::vector<std::int64_t> Held() const {
        const auto ids = Client.Cache.giftInstances.Keys();
        return {ids.begin(), ids.end()};
    }
    SendGiftResponse Refusal(const List<SendGiftDto>& gifts, const List<SendGiftCardDto>& cards = {}) {
        SendGiftResponse refusal;
        Client.SendGift(gifts, cards)
            .WithSuccessHandler([&](const SendGiftResponse& response) { refusal = response; })
            .Execute();
        return refusal;
    }
    void Wait(TimeSpan span) { Time.Skip(span); }

    ItemTxClient Items{Factory};
    GiftingClient Client{Factory, Items, Time};
};

TEST_F(GiftingClientTest, StoresTheStartResponseUnlessItFailed) {
    const GiftingCache& cache = Client.Cache;
    Client.Cache.UpdateCache(StartGiftingSystemResponse{Failed_SystemStart});
    EXPECT_THAT(Held(), ElementsAre(13, 11, 12));
    EXPECT_EQ(cache.giftDefTagsByGiftDefId.At(500).size(), 2);
    EXPECT_EQ(cache.giftBacks.size(), 1);
    EXPECT_EQ(cache.giftThrottlesByGiftDefId.size(), 1);

    Client.Cache.UpdateCache(StartGiftingSystemResponse());
    EXPECT_TRUE(cache.giftDefs.empty());
    EXPECT_EQ(cache.GetGlobalThrottle().waitTimeGift, 60);
    EXPECT_TRUE(cache.FindUserInfoForUserId(7));
    EXPECT_EQ(GiftingCache().GetGlobalThrottle().waitTimeGift, 5);
}

TEST_F(GiftingClientTest, RefreshesAtMostEveryTenSeconds) {
    Wait(9s);
    bool isAnswered = false;
    Client.RefreshGiftingSystem().WithSuccessHandler([&](const auto&) { isAnswered = true; }).Execute();
    EXPECT_TRUE(isAnswered);

    const std::pair<const char*, std::size_t> cases[] = {{R"({"giftCards": []})", 3},
                                                         {R"({"result": "Failed_Refresh", "gifts": []})", 3},
                                                         {R"({"gifts": []})", 0}};
    for (const auto& [response, giftCount] : cases) {
        Wait(10s);
        Time.SetUtcNow(Time.UtcNow() - 1h);  // the player corrects the clock of the device
        Client.RefreshGiftingSystem().Execute();
        Respond(response);
        EXPECT_EQ(Held().size(), giftCount) << response;
    }
    EXPECT_EQ(Client.Cache.giftCards.size(), 2);
}

TEST_F(GiftingClientTest, RemovesHandledGiftsAndAppliesRecoveryLast) {
    Client.IgnoreGifts({13, 11}).Execute();
    EXPECT_EQ(Sent().Body, R"({"giftInstanceIds":[13,11]})");
    Respond(R"({"results": ["Success", "Failed_GiftIgnore", "Success"]})");
    EXPECT_THAT(Held(), ElementsAre(11, 12));

    Client.CollectGift({11, 12}).Execute();
    Respond(R"({"results": ["Success"],
        "recovery": [{"txInstanceOutputs": [{"itemsChanged": [{"id": 1, "itemDef_id": 13, "quantity": 9, "changeNumber": 2}]}]}],
        "itemTxOutputs": [{"txInstanceOutputs": [{"itemsChanged": [{"id": 1, "itemDef_id": 13, "quantity": 2, "changeNumber": 1}]}]}]})");
    EXPECT_THAT(Held(), ElementsAre(12));
    EXPECT_EQ(Items.GetItemDefQuantity(13), 9);
    EXPECT_TRUE(Client.ItemUnlockCheck(Client.Cache.giftDefs.At(510)));

    Client.CollectAndGiftBack({12}, {{510, 7}}).Execute();
    Respond(R"({"collectionResponse": {"results": ["Success"]}})");
    EXPECT_THAT(Held(), ElementsAre());
}

TEST_F(GiftingClientTest, BatchRemovesAllItHandles) {
    SendCollectIgnoreRequest batch;
    batch.ignoreGiftRequest = std::make_shared<IgnoreGiftRequest>(IgnoreGiftRequest{{13}});
    batch.collectGiftRequest = std::make_shared<CollectGiftRequest>(CollectGiftRequest{{11}});
    batch.giftRequestsToConsume = std::make_shared<CollectGiftRequest>(CollectGiftRequest{{12}});
    Client.SendCollectIgnoreBatch(batch).Execute();
    Respond(
        R"({"ignoreGiftResponse": {"results": ["Success"]}, "collectGiftResponse": {"results": ["Success"]},
        "consumedGiftRequests": {"results": ["Success"]}})");
    EXPECT_THAT(Held(), ElementsAre());
}

TEST_F(GiftingClientTest, RefusesInvalidGiftsLocally) {
    const std::pair<std::int64_t, GiftResult> gifts[] = {
        {999, Failed_InvalidGiftDef}, {510, Failed_SendLockedItem}, {520, Failed_RequiresGiftCard}};
    for (const auto& [giftDefId, result] : gifts)
        EXPECT_EQ(Refusal({{500, 7}, {giftDefId, 7}}).perGiftResults.at(0).result, result);

    const std::pair<List<SendGiftCardDto>, GiftResult> cards[] = {
        {{{7, 1}, {7, 1}}, Failed_SendGiftCardTooMany},
        {{{7, 1}, {7, 9}}, Failed_SendGiftCard},
        {{{7, 9}, {7, 1}, {7, 2}}, Failed_SendGiftCardTooMany}};
    for (const auto& [sent, result] : cards)
        EXPECT_EQ(Refusal({}, sent).perGiftCardResults.at(0).result, result);

    EXPECT_EQ(ToJson(Refusal({{999, 7}}, {{7, 1}}).perGiftCardResults), "[]") << "it isn't sent either";
    EXPECT_EQ(ToJson(Refusal({{500, 7}}, {{7, 9}}).perGiftResults), "[]");
}

TEST_F(GiftingClientTest, DelaysTheNextSendByTheShortestWait) {
    const std::pair<const char*, int> cases[] = {
        {R"({"perGiftResults": [{"timeUntilNextSend": 90}, {"timeUntilNextSend": 30}]})", 30},
        {R"({"perGiftResults": [{"timeUntilNextSend": 2}]})", 5},
        {R"({"perGiftResults": []})", 5},
        {"{}", 5}};
    for (const auto& [response, seconds] : cases) {
        Client.SendGift({{500, 7}}, {}).Execute();
        Respond(response);
        const GiftResultDto refusal = Refusal({{500, 7}}).perGiftResults.at(0);
        EXPECT_EQ(refusal.result, Failed_ThrottleTimeNotExpired);
        EXPECT_EQ(refusal.timeUntilNextSend, seconds) << response;
        Wait(std::chrono::seconds(seconds));
    }
}

}  // namespace
}  // namespace bingo
