#include "flows/OnlineLists.h"

#include <fmt/format.h>

#include "app/ServiceLanguage.h"
#include "behaviour/BehaviourData.h"
#include "collection/wheel/BingoGachaManager.h"
#include "online/clients/BingoServicesClient.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/clients/BnNewsfeedClient.h"
#include "online/records/BnBankedReward.h"
#include "online/records/BnStaticData.h"
#include "player/PlayerTest.h"
#include "player/ServiceCoppa.h"
#include "social/network/ServiceSocialPlatform.h"
#include "store/style/ServiceStyle.h"

namespace bingo {

class OnlineListsTest : public PlayerTest {
  protected:
    // With nothing but the parts that a start can't do without. He has rescued one of two characters.
    BnStartRequest LogIn(int userId, int characterId) {
        Online->BnStart(CreateStartRequest(), HandleBnStartResponseSuccess,
                        [](ApplicationCode) { ADD_FAILURE() << "the start has failed"; });
        const auto request = FromJson<BnStartRequest>(Sent().Body);
        Answer(fmt::format(R"({{"userData":{{"user_id":{}, "level":3}},
            "itemTxSystemStartResponse":{{"userItemInstances":[
                {{"id":1, "itemDef_id":800, "quantity":1}}, {{"id":2, "itemDef_id":{}, "quantity":1, "level":1}}]}},
            "staticDataResponse":{{"StaticData":{{"version":5, "bnRoom":[{{"id":1}}],
                "bnPowerPlay":[{{"characterId":3000}}, {{"characterId":3001}}],
                "itemDefs":[{{"id":13}}, {{"id":3000}}, {{"id":3001}}], "itemDefTags":[{{"id":7}}],
                "itemDef_itemDefTags":[{{"itemDef_id":3000, "itemDefTag_id":7}},
                                       {{"itemDef_id":3001, "itemDefTag_id":7}}]}}}}}})",
                           userId, characterId));
        return request;
    }

    Registered<ServiceCoppa> Coppa{BingoService::Coppa, *Config, Preferences, *Accounts, Time};
    Registered<ServiceLanguage> Language{BingoService::Language, ThisDevice, Preferences};
    Registered<BehaviourData> Behaviours{BingoService::BehaviourData,
                                         [](const std::string&) { return std::nullopt; }};
    Registered<BingoGachaManager> Gacha{BingoService::BnGachaManager, *Online->Client.BnGachaClient};
    Registered<ServiceSocialPlatform> Platform{BingoService::SocialPlatform, *Bus, Social,
                                               *Online->Client.BnSocialPlatformClient};
    Registered<ServiceStyle> Style{BingoService::Style, *Bus};
};

TEST_F(OnlineListsTest, ASecondLoginLeavesNothingOfTheFirstUser) {
    const BnStartRequest request = LogIn(1, 3000);
    EXPECT_EQ(request.newsfeedSyncRequest->Locale, "en-US");
    EXPECT_EQ(request.staticDataRequest->Format, 8);
    EXPECT_TRUE(Data->GetRoomById(1));
    EXPECT_EQ(Team->GetSelected(), std::vector<std::int64_t>{3000});

    Inventory->AddQuantity(13, 5);
    EXPECT_EQ(LogIn(2, 3001).staticDataRequest->Version, 5);
    EXPECT_EQ(Player->GetZeltaUserId(), 2);
    EXPECT_EQ(Inventory->GetQuantity(13), 0);
    EXPECT_EQ(Team->GetSelected(), std::vector<std::int64_t>{3001});
}

TEST_F(OnlineListsTest, TheAnswerToAReportIsHandedOut) {
    LogIn(1, 3000);
    const Ticket ticket = SendMatchReport({.MatchId = 77}, 4, 2, 1);
    const auto batch = FromJson<BnBatchMatchReportRequest>(Sent().Body);
    EXPECT_EQ(batch.MatchReportRequest->MatchId, 77);
    EXPECT_EQ(batch.BankedRewardAddFromMatchRequest->RoomId, 4);
    EXPECT_TRUE(batch.ApplyItemInstanceDeltaRequest && batch.NewsfeedSyncRequest && batch.EventSyncRequest);
    Answer(
        R"({"ApplyItemInstanceDeltaResponse":{}, "NewsfeedSyncResponse":{"Result":"Success", "Newsfeeds":[{"Id":9}]},
        "MatchReportResponse":{"Report":{}, "User":{"level":4}, "TxOutputStar":{"txInstanceOutputs":[
            {"itemsChanged":[{"id":3, "itemDef_id":200004, "quantity":2}]}]}}})");
    EXPECT_EQ(Online->TicketSet.TakeCompletionTicket(ticket.Id), true);
    EXPECT_EQ(Player->GetProgress(), 4);
    EXPECT_EQ(Inventory->GetQuantity(200004), 2);
    EXPECT_TRUE(Online->Client.BnNewsfeedClient->GetNewsfeedById(9));

    SendMatchReport({}, 4, 2, 0);
    Unplug();
    EXPECT_FALSE(Online->Client.BnMatchClient->MatchReportResponse) << "that was of the match before";
}

TEST_F(OnlineListsTest, AReportWithoutAUserLeavesThePlayerAsHeIs) {
    LogIn(1, 3000);
    const Ticket ticket = SendEventMatchReport({});
    Answer(R"({"ApplyItemInstanceDeltaResponse":{}, "EventMatchReportResponse":{"EventId":6, "Report":{}}})");
    EXPECT_EQ(Online->TicketSet.TakeCompletionTicket(ticket.Id), true);
    EXPECT_EQ(Online->Client.BnEventClient->MatchReportResponse->EventId, 6);
    EXPECT_EQ(Player->GetProgress(), 3);
}

}  // namespace bingo
