#include "player/BingoOnlineManager.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "app/Events.h"
#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "online/records/BnBatch.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "online/records/ProductKey.h"
#include "player/PlayerTest.h"

namespace bingo {

using testing::HasSubstr;

class OnlineTest : public PlayerTest {
  protected:
    static constexpr auto Tables = R"("bnRoom":[{"id":1},{"id":1001},{"id":1000}], "itemDefs":[{"id":13}])";

    static std::string StartResponse(int version = 0, int userId = 1) {  // 0: no static data
        return fmt::format(R"({{"userData":{{"user_id":{}}}, "staticDataResponse":{{"StaticData":{}}},
            "itemTxSystemStartResponse":{{"userItemInstances":[{{"id":1, "itemDef_id":13, "quantity":10}}]}}}})",
                           userId,
                           version ? fmt::format(R"({{"version":{}, {}}})", version, Tables) : "null");
    }

    // Returns the version of the static data that the game said it has.
    int Start(const std::string& response, BingoOnlineManager* online = nullptr) {
        Results.clear();
        const auto onSuccess = [this](const BnStartResponse& response) {
            Results += "success";
            Items().CacheItemTxData(*response.itemTxSystemStartResponse);
        };
        (online ? *online : *Online).BnStart({}, onSuccess, OnFailure);
        const int version = FromJson<BnStartRequest>(Sent().Body).staticDataRequest->Version;
        Respond(response);
        return version;
    }
    int StartNextRun(const std::string& response) {
        BingoOnlineManager online(Calls, Time, DeviceId, Credentials, Folder.Path());
        return Start(response, &online);
    }

    std::optional<bool> Outcome(Ticket ticket, const std::string& response) {
        response.empty() ? Unplug() : Respond(response);
        return Online->TicketSet.TakeCompletionTicket(ticket.Id);
    }
    std::int64_t Unsent() { return Inventory->GetDelta()[13]; }

    const LogTest Log;
    const std::filesystem::path File = Folder / "static.json";
    std::string Results;
    const BingoOnlineManager::OnFailure OnFailure = [this](ApplicationCode code) {
        Results += std::to_string(int(code));
    };
};

TEST_F(OnlineTest, FetchesStaticDataOnlyWhenItChanges) {
    EXPECT_EQ(Start(StartResponse(41)), 0);
    EXPECT_EQ(Online->Cache()->bnRoom.size(), 2u) << "room 1001 is beyond the assets";
    EXPECT_EQ(FromJson<BnStaticDataDto>(*ReadFile(File)).bnRoom.size(), 3u);
    EXPECT_TRUE(Tools->GetItemDef(13));

    EXPECT_EQ(StartNextRun(StartResponse()), 41);
    EXPECT_EQ(Results, "success");
    EXPECT_EQ(StartNextRun(StartResponse(42)), 41);
    EXPECT_EQ(StartNextRun(StartResponse()), 42);

    Online->UseStaticCache = false;
    EXPECT_EQ(Start(StartResponse(42)), 0);
}

TEST_F(OnlineTest, DropsADamagedOrForeignCache) {
    const std::string good = fmt::format(R"({{"version":41, "format":8, {}}})", Tables);
    for (const std::string& stored :
         {good.substr(0, 40), fmt::format(R"({{"version":41, "format":7, {}}})", Tables),
          std::string(R"({"version":41, "format":8})"), std::string("null"), std::string("[]"),
          std::string()}) {
        WriteFile(File, stored);
        EXPECT_EQ(StartNextRun(StartResponse()), 0) << stored;
        EXPECT_EQ(Results, "-101") << "nobody has any static data";
        EXPECT_FALSE(std::filesystem::exists(File));
    }
    WriteFile(File, good);
    EXPECT_EQ(StartNextRun(StartResponse()), 41);
}

TEST_F(OnlineTest, IncompleteStartsChangeNothing) {
    Start(StartResponse(41));
    for (const std::string part :
         {"userData", "itemTxSystemStartResponse", "userItemInstances", "itemDefs"}) {
        std::string response = StartResponse(42);
        Start(response.insert(response.find(part), "no_"));
        EXPECT_EQ(Results, "-101") << part;
        EXPECT_EQ(Online->Cache()->version, 41);
    }
    EXPECT_EQ(StartNextRun(StartResponse()), 41);
}

TEST_F(OnlineTest, AnotherUserDropsUnsentChanges) {
    Start(StartResponse(41));
    Inventory->AddQuantity(13, 5);
    Start(StartResponse());
    EXPECT_EQ(Unsent(), 5);
    Start(StartResponse(0, 2));
    EXPECT_EQ(Unsent(), 0);
}

TEST_F(OnlineTest, ChangesAreSentUntilTheyAreBooked) {
    Start(StartResponse(41));
    Inventory->AddQuantity(13, 5);
    EXPECT_EQ(Outcome(Online->ItemInstanceDelta(), ""), false);
    EXPECT_EQ(Outcome(Online->ItemInstanceDelta(), R"({"Result":"Failure"})"), true);

    const Ticket ticket = Online->ItemInstanceDelta();
    EXPECT_TRUE(Sent().Body.starts_with(R"({"Deltas":[{"ItemDefId":13,"Quantity":5}])")) << Sent().Body;
    Inventory->AddQuantity(13, -2);  // while it is pending
    const Ticket next = Online->BatchMatchReport({}, [](const auto&) {});
    Outcome(ticket, R"({"Result":"Success", "TxOutput":{"txInstanceOutputs":[
                           {"itemsChanged":[{"id":1, "itemDef_id":13, "quantity":14}]}]}})");
    EXPECT_EQ(Inventory->GetQuantity(13), 12) << "two are still to be booked";
    EXPECT_THAT(Sent().Body, HasSubstr(R"("Deltas":[{"ItemDefId":13,"Quantity":-2}])")) << "each once";
    EXPECT_EQ(Outcome(next, ""), false);
    EXPECT_EQ(Unsent(), -2);
}

TEST_F(OnlineTest, RefusalsGiveFalseTickets) {
    for (const auto& [response, isSuccess] : {std::pair(R"({"Result":"SUCCESS"})", true),
                                              {R"({"Result":"FAILURE"})", false},
                                              {"<", false},
                                              {"", false}}) {
        EXPECT_EQ(Outcome(Online->MatchStart(1, 2, {3000}), response), isSuccess) << response;
        EXPECT_EQ(Outcome(Online->MatchPurchaseBonusBingo(4), response), isSuccess) << response;
        EXPECT_EQ(Outcome(Online->ChallengeClaim({}, {}, {}), response), isSuccess) << response;
    }
}

TEST_F(OnlineTest, AppliesOnlyCompleteBatchResponses) {
    Start(StartResponse(41));
    int applied = 0;
    const auto apply = [&](const auto&) { ++applied; };
    const std::pair<const char*, int> cases[] = {
        {"", 5},
        {R"({"MatchReportResponse":{"Report":{}}, "EventMatchReportResponse":{"Report":{}}})", 5},
        {R"({"ApplyItemInstanceDeltaResponse":{"Result":"Success"}})", 0},
        {R"({"ApplyItemInstanceDeltaResponse":{"Result":"Success"},
             "MatchReportResponse":{}, "EventMatchReportResponse":{}})",
         0}};
    for (const auto& [response, unsent] : cases) {
        Inventory->AddQuantity(13, 5 - int(Unsent()));
        EXPECT_EQ(Outcome(Online->BatchMatchReport({}, apply), response), false) << response;
        EXPECT_EQ(Outcome(Online->BatchEventMatchReport({}, apply), response), false) << response;
        EXPECT_EQ(Unsent(), unsent) << "booked changes are never sent again: " << response;
    }
    EXPECT_EQ(applied, 0);

    Inventory->AddQuantity(13, 5);
    const Ticket ticket = Online->BatchEventMatchReport({}, apply);
    EXPECT_THAT(Sent().Body, HasSubstr(R"({"ItemDefId":13,"Quantity":5})"));
    EXPECT_EQ(Outcome(ticket, R"({"ApplyItemInstanceDeltaResponse":{"Result":"Success"},
                                  "EventMatchReportResponse":{"Report":{}}})"),
              true);
    EXPECT_EQ(applied, 1);
    EXPECT_EQ(Unsent(), 0);
}

TEST_F(OnlineTest, SurvivesAListenerThatThrows) {
    Start(StartResponse(41));
    Inventory->AddQuantity(13, 5);
    const auto listener = [](const OnInventoryUpdated&) { throw std::runtime_error("a broken widget"); };
    Bus->AddListener<OnInventoryUpdated>(&listener);
    bool isApplied = false;
    EXPECT_EQ(Outcome(Online->BatchMatchReport({}, [&](const auto&) { isApplied = true; }),
                      R"({"MatchReportResponse":{"Report":{}}, "ApplyItemInstanceDeltaResponse":
                          {"Result":"Success", "TxOutput":{"txInstanceOutputs":[{}]}}})"),
              true);
    EXPECT_TRUE(isApplied);
    EXPECT_EQ(Unsent(), 0);
    EXPECT_THAT(Log.Texts, testing::Contains(HasSubstr("a broken widget")));

    const auto fail = [](const auto&) { throw std::runtime_error("a broken feature"); };
    EXPECT_EQ(Outcome(Online->BatchMatchReport({}, fail), R"({"MatchReportResponse":{"Report":{}},
                          "ApplyItemInstanceDeltaResponse":{"Result":"Success"}})"),
              false)
        << "the flow that waits for it has to go on";
}

TEST_F(OnlineTest, ReplacesTheUserOnlyIfReceived) {
    Start(StartResponse(41));
    EXPECT_EQ(Outcome(Online->SyncUserState(), R"({"BnUser":{"level":4},
        "ItemTxGetInventoryResponse":{"inventoryItems":[{"id":1, "itemDef_id":13, "quantity":77}]}})"),
              true);
    EXPECT_EQ(Inventory->GetQuantity(13), 77);
    Outcome(Online->SyncUserState(), "{}");
    Outcome(Online->ChallengeClaim({}, {}, {}), R"({"Result":"SUCCESS"})");
    Outcome(Online->ChallengeClaim({}, {}, {}), R"({"Result":"FAILURE_EXPIRED", "User":{"level":9}})");
    EXPECT_EQ(Player->GetProgress(), 4);

    const auto onClaimed = [this](const auto&) { Results = std::to_string(Player->GetProgress()); };
    Outcome(Online->ChallengeClaim({}, onClaimed, {}), R"({"Result":"SUCCESS", "User":{"level":5}})");
    EXPECT_EQ(Results, "5");
}

TEST_F(OnlineTest, ResponsesKeepUnbookedChanges) {
    Start(StartResponse(41));
    const auto now = R"({"ItemTxGetInventoryResponse":
        {"inventoryItems":[{"id":1, "itemDef_id":13, "quantity":80}]}})";
    Inventory->AddQuantity(13, -2);
    Outcome(Online->SyncUserState(), now);
    EXPECT_EQ(Inventory->GetQuantity(13), 78) << "still to be sent";

    Online->RunItemTx(800, 1, {}, {});
    Inventory->AddQuantity(13, 1);
    Respond(R"({"txOutput":{"txInstanceOutputs":[{"itemsChanged":[
        {"id":1, "itemDef_id":13, "quantity":85}]}]}})");
    EXPECT_EQ(Inventory->GetQuantity(13), 84) << "spent or found while something is bought";

    const Ticket sync = Online->SyncUserState();
    const Ticket report = Online->BatchMatchReport({}, [](const auto&) {});
    Outcome(sync, now);
    EXPECT_EQ(Inventory->GetQuantity(13), 79) << "its report is queued behind the sync";
    Outcome(report, R"({"ApplyItemInstanceDeltaResponse":{"Result":"Success"}})");
    Outcome(Online->SyncUserState(), now);
    EXPECT_EQ(Inventory->GetQuantity(13), 80) << "and booked";
}

TEST_F(OnlineTest, CallbacksGetTheResponseOrTheCode) {
    int unhandled = 0;
    Online->Factory.GlobalFailureHandlers.push_back([&](const RequestInfo&) { return ++unhandled; });
    const auto onSuccess = [this](const auto&) { Results += "success "; };

    Online->RunItemTx(800, 2, onSuccess, OnFailure);
    EXPECT_EQ(Sent().Body, R"({"id":"800","version":-1,"itemTxParamInputByItemDefId":null,"runCount":2})");
    Respond("{}");
    Online->RedeemCode("PANDA", onSuccess, OnFailure);
    EXPECT_EQ(Sent().Url, "https://services.example/redeemproductkey/PANDA");
    Respond("", 503);
    EXPECT_EQ(Results, "success 503");

    Outcome(Online->SyncUserState(), "");
    EXPECT_EQ(unhandled, 1) << "a failed sync is its caller's alone";
}

}  // namespace bingo
