#include "flows/OnlineLists.h"

#include "main/GameTest.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/clients/BnNewsfeedClient.h"
#include "online/clients/StaticData.h"
#include "online/records/BnBankedReward.h"
#include "online/records/BnBatch.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "player/CharacterTeam.h"
#include "player/IBingoInventory.h"
#include "player/User.h"

namespace bingo {

class OnlineListsTest : public GameTest {
  protected:
    OnlineListsTest() { Start({.Progress = 3}); }

    // Responds to the next request in place of the server.
    template <class Request>
    void RespondWith(std::string json) {
        Network.LoseRequest(Request::Route::Path).Respond = [json](const WebRequest& request) {
            const std::string name = GetHeader(request.Headers, Headers::XCallName);
            return WebResponse{
                .IsDone = true, .Status = 200, .Headers = {{Headers::XCallName, name}}, .Body = json};
        };
    }
    std::optional<bool> OutcomeOf(const Ticket& ticket) {
        EXPECT_TRUE(PlayUntil([&] { return ticket.Set.HasCompletionTicket(ticket.Id); }));
        return ticket.Set.TakeCompletionTicket(ticket.Id);
    }
};

TEST_F(OnlineListsTest, SecondLoginReplacesTheFirstUser) {
    EXPECT_EQ(BingoService::CharacterTeam->GetSelected(), std::vector<std::int64_t>{3000});
    BingoService::Inventory->AddQuantity(BnItemDefId::SOFT_CURRENCY, 5);

    RespondWith<BnStartRequest>(R"({"userData":{"user_id":22, "level":3}, "staticDataResponse":{},
        "itemTxSystemStartResponse":{"userItemInstances":[
            {"id":1, "itemDef_id":800, "quantity":1}, {"id":2, "itemDef_id":3001, "quantity":1, "level":1}]}})");
    BingoService::Online->BnStart(CreateStartRequest(), HandleBnStartResponseSuccess,
                                  [](ApplicationCode) { ADD_FAILURE() << "the start has failed"; });
    ASSERT_TRUE(PlayUntil([] { return BingoService::User->GetZeltaUserId() == 22; }));

    const auto request = Network.LastRequest<BnStartRequest>();
    EXPECT_EQ(request.newsfeedSyncRequest->Locale, "en-US");
    EXPECT_EQ(request.staticDataRequest->Version, BingoService::Online->Cache()->version);
    EXPECT_TRUE(BingoService::Data->GetRoomById(1));
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), 0);
    EXPECT_EQ(BingoService::CharacterTeam->GetSelected(), std::vector<std::int64_t>{3001});
}

TEST_F(OnlineListsTest, FeaturesGetTheResponseToAReport) {
    const BingoClient& client = BingoService::Online->Client;
    RespondWith<BnBatchMatchReportRequest>(
        R"({"ApplyItemInstanceDeltaResponse":{}, "NewsfeedSyncResponse":{"Result":"Success", "Newsfeeds":[{"Id":99}]},
        "MatchReportResponse":{"Report":{}, "User":{"level":4}, "TxOutputStar":{"txInstanceOutputs":[
            {"itemsChanged":[{"id":333, "itemDef_id":200004, "quantity":2}]}]}}})");
    EXPECT_EQ(OutcomeOf(SendMatchReport({.MatchId = 77}, 4, 2, 1)), true);

    const auto batch = Network.LastRequest<BnBatchMatchReportRequest>();
    EXPECT_EQ(batch.MatchReportRequest->MatchId, 77);
    const BnBankedRewardAddFromMatchRequest& saving = *batch.BankedRewardAddFromMatchRequest;
    EXPECT_EQ(std::tuple(saving.RoomId, saving.CardNumber, saving.BonusBingoCount), std::tuple(4, 2, 1));
    EXPECT_TRUE(batch.ApplyItemInstanceDeltaRequest && batch.NewsfeedSyncRequest && batch.EventSyncRequest);
    EXPECT_EQ(BingoService::User->GetProgress(), 4);
    EXPECT_EQ(Owned(200004), 2);
    EXPECT_TRUE(client.BnNewsfeedClient->GetNewsfeedById(99));

    Network.LoseRequest(BnBatchMatchReportRequest::Route::Path);
    EXPECT_EQ(OutcomeOf(SendMatchReport({}, 4, 2, 0)), false);
    EXPECT_FALSE(client.BnMatchClient->MatchReportResponse) << "that was of the match before";
}

TEST_F(OnlineListsTest, KeepsTheUserIfTheResponseHasNone) {
    RespondWith<BnBatchEventMatchReportRequest>(
        R"({"ApplyItemInstanceDeltaResponse":{}, "EventMatchReportResponse":{"EventId":6, "Result":"SUCCESS", "Report":{}}})");
    EXPECT_EQ(OutcomeOf(SendEventMatchReport({})), true);
    EXPECT_EQ(BingoService::Online->Client.BnEventClient->MatchReportResponse->EventId, 6);
    EXPECT_EQ(BingoService::User->GetProgress(), 3);
}

}  // namespace bingo
