#include <gmock/gmock.h>

#include "app/EventBus.h"
#include "app/Events.h"
#include "gifting/controller/GiftingController.h"
#include "gifting/service/ServiceGifting.h"
#include "main/GameTest.h"
#include "online/clients/ItemTxClient.h"
#include "online/request/RequestTest.h"
#include "player/BingoOnlineManager.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"

namespace bingo {
namespace {

using testing::ElementsAre;

// Gifts 11 and 12 have a gift back, 13 has none, 14 is a request, and the definition of 15 is unknown.
const auto StartResponse = [] {
    return FromJson<StartGiftingSystemResponse>(R"({
        "giftDefs": [{"id": 500}, {"id": 501}, {"id": 600}],
        "giftBacks": [{"in_giftDef_id": 500, "out_giftDef_id": 501}],
        "gifts": {"gifts": [{"id": 11, "giftDef_id": 500, "sender_user_id": 7},
                            {"id": 12, "giftDef_id": 500, "sender_user_id": 8}, {"id": 13, "giftDef_id": 501},
                            {"id": 14, "giftDef_id": 600, "sender_user_id": 7, "isRequest": true},
                            {"id": 15, "giftDef_id": 999}],
                  "giftSenders": [{"id": "7", "displayName": "Duck"}],
                  "giftCards": [{"id": 9, "giftDef_id": 500}],
                  "giftHistory": [{"id": 1, "giftDef_id": 500, "to_user_id": 7}]}})");
};

std::vector<std::int64_t> IdsOf(const IGiftingController& controller) {
    const auto ids = controller.AllGiftInfo->GiftItems.Keys();
    return {ids.begin(), ids.end()};
}

// --- The plain controller, and what both share ---

class GiftingControllerTest : public RequestTest {
  protected:
    GiftingControllerTest() { Controller.Start(StartResponse()); }
    IGiftingController::Gift Gift(std::int64_t id) { return Controller.AllGiftInfo->GiftItems.At(id); }

    ItemTxClient Items{Factory};
    GiftingController Controller{Factory, Items, Time, 3};
};

TEST_F(GiftingControllerTest, LoadsTheMailAndTheSendHistory) {
    EXPECT_THAT(IdsOf(Controller), ElementsAre(11, 12, 13, 14));
    EXPECT_EQ(Gift(11)->Sender->displayName, "Duck");
    EXPECT_FALSE(Gift(12)->Sender);
    EXPECT_FALSE(Controller.CanSendToUser(500, 7, false));
    EXPECT_TRUE(Controller.CanSendToUser(500, 7, true) && Controller.CanSendToUser(600, 7, false) &&
                Controller.CanSendToUser(500, 8, false));
}

TEST_F(GiftingControllerTest, TimerSendsTheQueueAsOneBatch) {
    Controller.QueueCollectGift(Gift(13));
    Controller.CancelCommand(Controller.QueueSendGift(500, 5, false, "never", {}));
    Controller.QueueCollectGift(Gift(13));
    Controller.QueueIgnoreGift(Gift(12));
    Controller.QueueCollectAndGiftBack(Gift(11), "a", "b");
    Controller.QueueCollectAndGiftBack(Gift(11), "c", "d");
    Controller.QueueRespondToGiftRequest(Gift(14), "", "");
    Controller.QueueSendGift(600, 8, true, "e", {});
    EXPECT_EQ(Controller.QueueUseGiftCard(42, 9, "f", "g"), 8);
    EXPECT_THAT((std::array{Controller.QueueCollectGift(nullptr),
                            Controller.QueueCollectAndGiftBack(Gift(13), "", ""),
                            Controller.QueueRespondToGiftRequest(Gift(14), "", "")}),
                testing::Each(-1));

    Controller.Tick(2);
    EXPECT_EQ(Controller.PendingCommands().size(), 8);
    Controller.Tick(1);
    EXPECT_EQ(Sent().Body, ToJson(FromJson<Value>(R"({
        "ignoreGiftRequest": {"giftInstanceIds": [12]},
        "collectGiftRequest": {"giftInstanceIds": [13]},
        "giftRequestsToConsume": {"giftInstanceIds": [14]},
        "requestedGifts": {
            "gifts": [{"giftDef_id": 600, "to_user_id": 7, "isRequest": false, "message": "", "meta": ""}],
            "giftCards": null},
        "collectAndGiftBackRequest": {"giftInstanceIds": [11], "giftsSentBack": [
            {"giftDef_id": 501, "to_user_id": 7, "isRequest": false, "message": "a", "meta": "b"},
            {"giftDef_id": 501, "to_user_id": 7, "isRequest": false, "message": "c", "meta": "d"}]},
        "sendGifts": {
            "gifts": [{"giftDef_id": 600, "to_user_id": 8, "isRequest": true, "message": "e", "meta": null}],
            "giftCards": [{"user_id": 42, "giftCard_id": 9, "message": "f", "meta": "g"}]}})")));
    EXPECT_EQ(Controller.QueueCollectGift(Gift(13)), 0);
}

TEST_F(GiftingControllerTest, KeepsItemsUntilABatchHandlesThem) {
    const auto kept = Gift(13);
    Controller.QueueIgnoreGift(Gift(11));
    Controller.QueueIgnoreGift(Gift(12));
    Controller.QueueCollectGift(kept);
    Controller.QueueRespondToGiftRequest(Gift(14), "", "");
    Controller.ExecutePendingCommands();
    Respond(R"({"ignoreGiftResponse": {"results": ["Success", "Failed_GiftIgnore"]},
               "collectGiftResponse": {"results": ["Success"], "collectedGiftInstances": []},
               "consumedGiftRequests": {"collectedGiftInstances": [14, 99]}, "refreshResponse": {"gifts": []}})");
    EXPECT_THAT(IdsOf(Controller), ElementsAre(12, 13));

    Controller.Refresh();
    Respond(R"({"gifts": [{"id": 16, "giftDef_id": 500}, {"id": 13, "giftDef_id": 501}]})");
    EXPECT_THAT(IdsOf(Controller), ElementsAre(12, 13, 16));
    EXPECT_EQ(Gift(13), kept);
    EXPECT_FALSE(kept->Command);
    EXPECT_EQ(Controller.GetHistoryForGiftDef(500)->size(), 1);
}

// --- The game's controller ---

class BingoGiftingControllerTest : public GameTest {
  protected:
    static constexpr auto Batch = "/SendCollectIgnoreGifts", Refresh = "/refreshGiftSystem";

    BingoGiftingControllerTest() { Start(); }
    static BingoGiftingController& Controller() { return BingoService::Gifting->Controller; }
    static IGiftingController::Gift First() { return Controller().AllGiftInfo->GiftItems.begin()->Value(); }

    // Returns whether the callback got a response; nothing if it wasn't called.
    std::optional<bool> Execute() {
        std::optional<bool> isAnswered;
        Controller().ExecutePendingCommands([&](const auto* response) { isAnswered = response != nullptr; });
        EXPECT_TRUE(PlayUntil([] { return !Controller().IsWorking(); }));
        return isAnswered;
    }
};

TEST_F(BingoGiftingControllerTest, AlwaysCallsBackAfterABatch) {
    EXPECT_EQ(Execute(), false);
    EXPECT_EQ(Network.Count(Batch), 0);

    const auto welcome = First();
    const std::size_t giftCount = Controller().AllGiftInfo->GiftItems.size();
    const std::int64_t before = Owned(BnItemDefId::SOFT_CURRENCY);
    Network.LoseResponse(Batch);
    Controller().QueueCollectGift(welcome);
    EXPECT_EQ(Execute(), false);
    EXPECT_FALSE(Controller().HasPendingCommands());

    Controller().QueueCollectGift(welcome);
    EXPECT_EQ(Execute(), true);
    EXPECT_EQ(Controller().AllGiftInfo->GiftItems.size(), giftCount - 1);
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before + 10);
    EXPECT_EQ(Stored(BnItemDefId::SOFT_CURRENCY), before + 10);
}

TEST_F(BingoGiftingControllerTest, IsIdleAfterAListenerThrows) {
    auto fail = [](const OnGiftingUpdated&) { throw std::runtime_error("a listener"); };
    BingoService::EventBus->AddListener<OnGiftingUpdated>(&fail);

    Controller().Refresh();
    Controller().Refresh();
    EXPECT_TRUE(PlayUntil([] { return !Controller().Refreshing(); }));
    Controller().Refresh();  // too soon for a request
    EXPECT_FALSE(Controller().Refreshing());
    EXPECT_EQ(Network.Count(Refresh), 1);

    Controller().QueueCollectGift(First());
    Controller().ExecutePendingCommands([](const auto*) { throw std::runtime_error("a callback"); });
    EXPECT_TRUE(PlayUntil([] { return !Controller().IsWorking(); }));
    BingoService::EventBus->RemoveListener<OnGiftingUpdated>(&fail);
}

TEST_F(BingoGiftingControllerTest, RefreshesAutomaticallyOnlyIfEnabled) {
    BingoOnlineManager& online = *BingoService::Online;
    BingoGiftingController own(online.Factory, online.Client, Time, *BingoService::EventBus,
                               *BingoService::Coppa, 30);
    own.Tick(100);
    own.AutoRefreshEnabled = Controller().AutoRefreshEnabled = true;
    own.Tick(29);
    Controller().Tick(100);
    EXPECT_FALSE(own.Refreshing() || Controller().Refreshing());
    own.Tick(1);
    EXPECT_TRUE(own.Refreshing());
    EXPECT_TRUE(PlayUntil([&] { return !own.Refreshing(); }));
}

TEST_F(BingoGiftingControllerTest, ResetClearsThePreviousPlayer) {
    Controller().Start(StartResponse());
    Controller().QueueCollectGift(First());
    Controller().QueueBatchSendFromInventory({5}, "", 4000, false);
    Controller().Reset();

    const GiftingInfo& info = *Controller().AllGiftInfo;
    EXPECT_TRUE(info.GiftItems.empty() && info.GiftCardItems.empty() && info.GiftHistoryByGiftDefId.empty());
    EXPECT_FALSE(Controller().HasPendingCommands() || Controller().HasQueuedSendFromInventoryMessages());
}

TEST_F(BingoGiftingControllerTest, FindsGiftDefinitionsAndTheirGrants) {
    const InventoryTools& tools = *BingoService::InventoryTools;
    EXPECT_EQ(tools.GetGiftDefIdForItemDef(4002), 4002);
    EXPECT_EQ(tools.GetGiftDefIdForItemDef(0), 0);
    EXPECT_EQ(tools.GetTxParamsForGiftDefId(20030).value().outChangeQuantity, 2);
    EXPECT_FALSE(tools.GetTxParamsForGiftDefId(999));
}

}  // namespace
}  // namespace bingo
