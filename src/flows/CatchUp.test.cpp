#include "app/AppStateController.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "collection/wheel/PopupCharacterWheel.h"
#include "gameevent/popup/EventRewardPopups.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "main/GameTest.h"
#include "map/BingoSceneMapStory.h"
#include "map/LevelController.h"
#include "map/PopupPreGameplay.h"
#include "online/records/BnCommon.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "player/User.h"
#include "server/events/EventsTest.h"
#include "social/account/RedeemPopups.h"
#include "store/purchase/IapManager.h"
#include "store/screen/PopupStore.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/Navigation.h"
#include "ui/StandardPopups.h"

namespace bingo {

class CatchUpTest : public GameTest {
  protected:
    CatchUpTest() { Settings.Config.erase("Timing_CatchUp"); }
};

TEST_F(CatchUpTest, UnconfirmedWinArrivesOnTheMap) {
    Start({.Progress = 1});
    ASSERT_TRUE(BeginMatch(2));
    Network.LoseResponse("/bn/batch/match/report");
    Network.LoseRequest("*").Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(3) && TapOn("ButtonOk"));
    PlayFor(12);
    EXPECT_EQ(BingoService::User->GetProgress(), 1);
    EXPECT_FALSE(Top<Popup>()) << "the room is already won";

    Network.Mend();
    PlayFor(8);
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), Stored(BnItemDefId::SOFT_CURRENCY));
    ASSERT_TRUE(ComeToRest());
    EXPECT_TRUE(OpenRoom(3));
}

TEST_F(CatchUpTest, MapShowsUnconfirmedWinsAndStars) {
    Start({.Progress = 1});
    const auto winWithLostResponse = [&](std::int64_t roomId) {
        Network.LoseResponse("/bn/batch/match/report");
        Network.LoseRequest("/bn/sync");  // right after the match
        Network.Delay("/bn/sync", 5);
        const int syncs = Network.Count("/bn/sync");
        return PlayMatch(roomId, 3) && TapOn("ButtonOk") &&
               PlayUntil([&] { return Network.Count("/bn/sync") > syncs + 1; });
    };
    const MapSceneStory& map = *BingoService::SceneMapStory->Scene;
    ASSERT_TRUE(winWithLostResponse(1));
    PlayFor(6);
    EXPECT_EQ(map.FindNode(1)->StarQuantity, 3);

    ASSERT_TRUE(winWithLostResponse(2) && OpenRoom(1));
    PlayFor(6);
    PressBack();
    EXPECT_TRUE(PlayUntil([&] { return map.IsShowingNews(); }, 1)) << "not shown below the popup";
    ASSERT_TRUE(ComeToRest());
    EXPECT_EQ(map.FindNode(3)->GetState(), NodeState::Current);
}

TEST_F(CatchUpTest, ShowsChangesFromAnotherDevice) {
    constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS, Lamp = 4003;
    const auto has = [this](std::int64_t itemDefId, int quantity) {
        return [=, this] { Server().Items.SetQuantity(UserId(), itemDefId, quantity); };
    };
    const struct {
        Player Before;
        std::function<bool()> Leave;      // what is open on this device
        std::function<void()> PlayThere;  // meanwhile, on the other device
        std::function<bool()> PlayHere;
    } cases[] = {
        {{.Items = {{Diamonds, 1}}},
         [&] { return OpenRoom(1); },
         has(Diamonds, 100),
         [&] { return TapOn("CardSelectButton_2") && WaitForFirstBall(); }},
        {{.Items = {{Treats, 0}}},
         [&] { return BeginMatch(1); },
         has(Treats, 7),
         [&] { return Owned(Treats) == 7; }},
        {{.Progress = 1},
         [] { return true; },
         [&] { Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 6); }); },
         [&] {
             return TapOn("ButtonWheel") && WaitFor<PopupCharacterWheel>() && ComeToRest() && OpenRoom(4);
         }},
        {{.Progress = 6, .Items = {{BnItemDefId::SPIN, 2}}},
         [&] { return TapOn("ButtonWheel") && WaitFor<PopupCharacterWheel>() && Shows("Free"); },
         has(BnItemDefId::SPIN, 0),
         [&] { return !Shows("Free"); }},
        {{.Progress = 3},
         [&] { return BrowseCollectionItem(Lamp), bool(WaitFor<PopupCollectionItem>()); },
         has(Lamp, 2),
         [&] { return bool(TapOn("buttonGiftItem")); }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Kill();
        EraseServer();
        Start(each.Before);
        ASSERT_TRUE(each.Leave());
        each.PlayThere();
        SkipTime(std::chrono::minutes(2));
        Game->Stage().Touch.Move({});
        PlayFor(0.2);
        EXPECT_TRUE(each.PlayHere());
    }
}

TEST_F(CatchUpTest, MapMovesOnAfterWinsElsewhere) {
    Start({.Progress = 1});
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 30); });
    SkipTime(std::chrono::minutes(2));
    Game->Stage().Touch.Move({});
    PlayFor(3);
    EXPECT_NEAR(BingoService::SceneMapStory->Scene->FindNode(30)->Object().WorldPosition().X, 0, 1);
    EXPECT_TRUE(TapOn("Level31"));
}

TEST_F(CatchUpTest, NewsWaitsUntilThePopupCloses) {
    SkipTime(std::chrono::hours(1));  // a race has begun
    Start({.Progress = 15});
    for (const char* const button : {"ButtonOptions", "Level15"}) {
        EventPlayer{Server(), {UserId()}}.Run(3);
        SkipTime(std::chrono::hours(7));
        ASSERT_TRUE(TapOn(button) && WaitFor<Popup>());
        PlayFor(3);
        EXPECT_EQ(BingoService::Screen->ScreenCount(), 1) << button;
        PressBack();
        EXPECT_TRUE(WaitFor<PopupGameEventRewardProcessed>()) << button;
        ASSERT_TRUE(ComeToRest());
        SkipTime(std::chrono::hours(17));
    }
}

TEST_F(CatchUpTest, SyncsWhenThePlayerReturns) {
    Settings.Config["Timing_CatchUp"] = "1000000";
    Start();
    Scene& stage = Game->Stage();
    const struct {
        double IdleSeconds;
        std::function<void()> Act;
        int Syncs;
    } cases[] = {{90, [] {}, 0},
                 {0, [&] { stage.Touch.Move({}); }, 1},
                 {20, [&] { stage.Touch.Move({}); }, 0},
                 {1, [&] { stage.OnFocussed.Raise(false); }, 0},
                 {90, [&] { stage.Touch.Move({}); }, 0},  // an unfocused game ignores the mouse
                 {1, [&] { stage.OnFocussed.Raise(true); }, 1},
                 {90, [&] { Tap(stage, {}); }, 1},
                 {90, [&] { stage.Keys.Press(Key::Tab); }, 1}};
    Network.LoseRequest("*").Times = NetworkTest::Always;
    for (const auto& each : cases) {
        Network.Log.clear();
        PlayFor(each.IdleSeconds);
        each.Act();
        PlayFor(2);
        EXPECT_EQ(Network.Count("/bn/sync"), each.Syncs) << &each - cases;
    }
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0) << "no error is shown";
}

TEST_F(CatchUpTest, TapsWaitForFewSyncsOnASlowLine) {
    Start({.Progress = 1});
    ASSERT_TRUE(OpenRoom(2));
    Network.Delay("*", 5).Times = NetworkTest::Always;
    Network.Log.clear();
    for (int returns = 0; returns < 10; ++returns) {
        Game->Stage().OnFocussed.Raise(false);
        Game->Stage().OnFocussed.Raise(true);
    }
    ASSERT_TRUE(TapOn("CardSelectButton_2") && PlayUntil([&] { return Network.Count("/bnMatchStart") > 0; }));
    EXPECT_EQ(Network.Count("/bn/sync"), 2);
}

TEST_F(CatchUpTest, UnconfirmedWinDoesNotDisturbOtherPopups) {
    Start({.Progress = 8});
    ASSERT_TRUE(OpenRoom(9) && TapOn("CardSelectButton_2") && WaitForFirstBall());
    Network.LoseResponse("/bn/batch/match/report");
    ASSERT_TRUE(EndMatch(3));
    PlayFor(6);  // time to read the error
    ASSERT_TRUE(TapOn("ButtonOk") && ComeToRest());
    PlayFor(10);
    EXPECT_TRUE(AppStateController::IsCurrentState(AppStateName::Map));
    EXPECT_TRUE(OpenRoom(10));
}

TEST_F(CatchUpTest, LateWinPreventsASecondCharge) {
    constexpr auto Report = "/bn/batch/match/report";
    const auto arrives = [this](std::int64_t progress) {
        return PlayUntil([=] { return BingoService::User->GetProgress() == progress; });
    };
    Start({.Progress = 1});
    for (const std::int64_t roomId : {2, 3}) {
        const bool isUnderError = roomId == 3;
        ASSERT_TRUE(BeginMatch(roomId));
        Network.LoseRequest("*").Times = NetworkTest::Always;
        ASSERT_TRUE(EndMatch(3) && ComeToRest());
        Network.Mend();
        Network.Delay(Report, isUnderError ? 14 : 2);
        const int reports = Network.Count(Report), starts = Network.Count("/bnMatchStart");
        ASSERT_TRUE(isUnderError || PlayUntil([&] { return Network.Count(Report) > reports; }));
        ASSERT_TRUE(OpenRoom(roomId));
        if (isUnderError)
            ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitFor<PopupError>());
        ASSERT_TRUE(arrives(roomId) && TapOn(isUnderError ? "ButtonOk" : "CardSelectButton_2") &&
                    WaitForMap());
        PlayFor(3);
        EXPECT_FALSE(Top<PopupPreGameplay>());
        EXPECT_EQ(Network.Count("/bnMatchStart"), starts);
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(CatchUpTest, RefundsAMatchWhoseStartWasLost) {
    Start({.Progress = 1});
    const std::int64_t before = Owned(BnItemDefId::SOFT_CURRENCY);
    for (const bool restarts : {false, true}) {
        Network.LoseResponse("/bnMatchStart");
        Network.LoseRequest(TakeBackRequest::Route::Path);
        ASSERT_TRUE(OpenRoom(2) && TapOn("CardSelectButton_2") && WaitFor<PopupError>());
        EXPECT_LT(Stored(BnItemDefId::SOFT_CURRENCY), before);
        if (restarts)
            Restart();
        else
            ASSERT_TRUE(TapOn("ButtonOk") && ComeToRest());
        PlayFor(8);
        EXPECT_EQ(Stored(BnItemDefId::SOFT_CURRENCY), before) << restarts;
        EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before) << restarts;
    }
}

TEST_F(CatchUpTest, LostReportBlocksNothing) {
    Start({.Progress = 1});
    Network.LoseRequest("/bn/batch/match/report").Times = NetworkTest::Always;
    ASSERT_TRUE(PlayMatch(2, 3));
    Restart();
    ASSERT_TRUE(PlayMatch(1, 3) && TapOn("ButtonOk") && ComeToRest());
    Network.Mend();
    ASSERT_TRUE(PlayUntil([] { return BingoService::User->GetProgress() == 2; }));
}

TEST_F(CatchUpTest, RefusedReportCausesFewRequests) {
    Start({.Progress = 1});
    Network.Refuse("/bn/batch/match/report").Times = NetworkTest::Always;
    ASSERT_TRUE(PlayMatch(2, 3) && ComeToRest());
    PlayFor(10);
    const int syncs = Network.Count("/bnEventSync");
    PlayFor(60);
    EXPECT_LE(Network.Count("/bnEventSync"), syncs + 4);
}

TEST_F(CatchUpTest, ChargesUsedItemsDespiteARefusedReport) {
    Start({.Progress = 1, .Items = {{BnItemDefId::TREATS, 5}}});
    ASSERT_TRUE(BeginMatch(1));
    BingoService::Inventory->AddQuantity(BnItemDefId::TREATS, -1);
    Network.Refuse("/bn/batch/match/report", ApplicationCode::MatchesInvalidMatch);
    ASSERT_TRUE(EndMatch(0) && ComeToRest());
    PlayFor(8);
    EXPECT_EQ(Owned(BnItemDefId::TREATS), 4);
    EXPECT_EQ(Stored(BnItemDefId::TREATS), 4);
}

TEST_F(CatchUpTest, CuttingTheConnectionRefundsNoDefeat) {
    Start({.Progress = 1});
    const std::int64_t before = Owned(BnItemDefId::SOFT_CURRENCY);
    Network.LoseRequest("/bn/batch/match/report");
    ASSERT_TRUE(PlayMatch(2, 0) && ComeToRest());
    PlayFor(8);
    const std::int64_t price = before - Owned(BnItemDefId::SOFT_CURRENCY);
    EXPECT_GT(price, 0);
    ASSERT_TRUE(BeginMatch(2));
    EXPECT_EQ(Stored(BnItemDefId::SOFT_CURRENCY), before - 2 * price);
}

TEST_F(CatchUpTest, LostReportStillShowsTheRewardOnce) {
    const auto showsReward = [&] {
        return PlayUntil(
            [] {
                Popup* const popup = Top<Popup>();
                const bool isAtRest = popup && !popup->IsTransitioning();
                if (!Top<PopupGameEventRewardProcessed>())
                    BackOut();
                return isAtRest && Top<PopupGameEventRewardProcessed>();
            },
            30);
    };
    SkipTime(std::chrono::hours(1));  // a race has begun
    Start({.Progress = 15});
    for (const bool restarts : {false, true})
        for (const auto lose : {&NetworkTest::LoseRequest, &NetworkTest::LoseResponse}) {
            EventPlayer{Server(), {UserId()}}.Run(3);
            SkipTime(std::chrono::hours(6));
            ASSERT_TRUE(BeginMatch(1));
            (Network.*lose)("/bn/batch/match/report");
            if (restarts)
                Network.LoseRequest("*").Times = NetworkTest::Always;
            ASSERT_TRUE(EndMatch(0));
            Network.Mend();
            if (restarts)
                Launch({.Progress = 0});
            EXPECT_TRUE(showsReward()) << restarts;
            ASSERT_TRUE(ComeToRest());
            EXPECT_FALSE(showsReward());
            SkipTime(std::chrono::hours(18));
        }
}

TEST_F(CatchUpTest, RetriesAReceiptUntilItIsCredited) {
    Settings.Config["standin.Payment"] = "pay";
    Start();
    const std::int64_t before = Owned(BnItemDefId::SOFT_CURRENCY);
    Network.Refuse("/iap/verify").Times = 3;
    Network.Refuse("/bnEventSync").Times = NetworkTest::Always;
    BingoService::IapManager->Purchase("com.zarn.bingo.diamonds100", {});
    ASSERT_TRUE(WaitFor<Popup>());
    ASSERT_TRUE(ComeToRest());

    ASSERT_TRUE(WaitFor<Popup>());
    EXPECT_TRUE(Shows("You got 100 diamonds!"));
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before + 100);
    EXPECT_EQ(Network.Count("/iap/verify"), 4);
}

TEST_F(CatchUpTest, ShowsASettledPaymentAfterTheMatch) {
    Settings.Config["standin.Payment"] = "pay";
    Start();
    Network.Refuse("/iap/verify");
    Network.Delay("/iap/verify", 20);
    Network.Delay("/bnEventSync", 10);
    BingoService::IapManager->Purchase("com.zarn.bingo.diamonds100", {});
    ASSERT_TRUE(WaitFor<Popup>() && ComeToRest());
    ASSERT_TRUE(PlayUntil([this] { return Network.Count("/bnEventSync") > 0; }) && BeginMatch(1));
    ASSERT_TRUE(BingoService::IapManager->IsVerifying());
    ASSERT_TRUE(PlayUntil([] { return !BingoService::IapManager->IsVerifying(); }));
    PlayFor(1);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    ASSERT_TRUE(EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose") && WaitFor<PopupPurchaseSuccess>());
}

TEST_F(CatchUpTest, PaysForAdvertsOnceTheLineIsBack) {
    Start();
    const std::int64_t before = Owned(BnItemDefId::SOFT_CURRENCY);
    BingoPopup::ShowDefaultStore();
    ASSERT_TRUE(TapOn("BingoStoreItemWatchAd/ButtonBuy") && Play("wait Finish"));
    Network.Delay("*", 1000).Times = NetworkTest::Always;
    ASSERT_TRUE(TapOn("Finish") && WaitFor<PopupMessage>(35)) << "one timeout is enough";
    ASSERT_TRUE(ComeToRest());

    Network.Mend();
    ASSERT_TRUE(WaitFor<PopupRedeemSuccess>());
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before + 10);
}

TEST_F(CatchUpTest, PaysForAdvertsWhereverThePlayerIs) {
    for (const bool isOnEventMap : {false, true}) {
        SCOPED_TRACE(isOnEventMap);
        Start({.Progress = isOnEventMap ? 15 : 1});
        if (isOnEventMap)
            ASSERT_TRUE(TapOn("ButtonEvent") && TapOn("ButtonJoin") && WaitFor<PopupGameEventPreGameplay>());
        PressBack();
        BingoPopup::ShowDefaultStore();
        Network.LoseRequest("/iap/claimEscrowRewards").Times = 2;
        ASSERT_TRUE(TapOn("BingoStoreItemWatchAd/ButtonBuy") && TapOn("Finish") && WaitFor<PopupMessage>());
        PressBack();
        PlayFor(1);
        BingoPopup::CloseStore();
        const int rounds = Network.Count("/bnEventSync");
        ASSERT_TRUE(PlayUntil([&] { return Network.Count("/bnEventSync") > rounds; }));
        if (isOnEventMap) {
            PlayFor(5);
            BingoService::Navigation->GoToStoryMap();
        } else {
            ASSERT_TRUE(BeginMatch(1) && EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose"));
        }
        EXPECT_TRUE(WaitFor<PopupRedeemSuccess>());
    }
}

TEST_F(CatchUpTest, LeavesTheNextAdvertToTheStreak) {
    Streak = EarlierStreak{.Days = 3};
    Start();
    BingoPopup::ShowDefaultStore();
    Network.LoseResponse("/iap/claimEscrowRewards");
    ASSERT_TRUE(TapOn("BingoStoreItemWatchAd/ButtonBuy") && TapOn("Finish") && WaitFor<PopupMessage>());
    ASSERT_TRUE(ComeToRest() && WaitFor<PopupRedeemSuccess>() && ComeToRest());

    SkipTime(std::chrono::days(2));
    Network.LoseRequest("/repairStreakWatchAd").Times = 2;
    ASSERT_TRUE(TapOn("buttonWatchAd") && TapOn("Finish") && WaitFor<PopupMessage>() && ComeToRest());
    EXPECT_FALSE(WaitFor<PopupRedeemSuccess>(20));
}

TEST_F(CatchUpTest, ReopensAStoreThatFailedAtLogin) {
    Network.LoseRequest("/iap/startIapSystem");
    Start();
    EXPECT_TRUE(PlayUntil([] { return BingoService::IapManager->IsInitialized(); }));
}

TEST_F(CatchUpTest, RenewsAnExpiredSession) {
    Start();
    SkipTime(std::chrono::days(9));
    Network.Delay("/bn/sync", 1);
    BingoService::Online->SyncUserState();
    PlayFor(0.9);
    SkipTime(std::chrono::days(9));  // while the computer sleeps
    PlayFor(1);
    Give({{BnItemDefId::TREATS, 77}});
    EXPECT_TRUE(PlayUntil([&] { return Owned(BnItemDefId::TREATS) == 77; }));
}

TEST_F(CatchUpTest, SilentServerFailsQueuedRequestsTogether) {
    Start({.Progress = 1});
    ASSERT_TRUE(OpenRoom(2));
    Network.Delay("*", 1000).Times = NetworkTest::Always;
    for (int calls = 0; calls < 20; ++calls)
        BingoService::Online->SyncUserState();
    ASSERT_TRUE(TapOn("CardSelectButton_2"));
    EXPECT_TRUE(WaitFor<PopupError>(45));
}

}  // namespace bingo
