// The flows that lead to the map, after a login or a match, and what can go wrong in them.
#include <gmock/gmock.h>

#include "app/AudioDefs.h"
#include "app/EventBus.h"
#include "app/assets/ResourceFacade.h"
#include "flows/BingoFlowLoginToMap.h"
#include "flows/BingoFlowTools.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "main/LoseMapTest.h"
#include "map/BingoSceneMapStory.h"
#include "map/LevelController.h"
#include "map/MapHudController.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "map/board/LeaderboardItem.h"
#include "match/popup/GameplayPopups.h"
#include "online/records/BnBatch.h"
#include "online/records/BnCommon.h"
#include "platform/sound/SoundPlayer.h"
#include "player/BingoOnlineManager.h"
#include "player/User.h"
#include "server/AllServices.h"
#include "social/account/RedeemPopups.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/HudButtons.h"
#include "ui/Navigation.h"

namespace bingo {

using testing::IsEmpty;

class ToMapTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;
    static constexpr auto Report = BnBatchMatchReportRequest::Route::Path;

    // Waits for a screen, and closes any other popup that comes first.
    template <class Screen>
    Result Reaches() {
        return PlayUntil([] {
            Popup* const popup = Top<Popup>();
            const bool isAtRest = popup && !popup->IsTransitioning();
            if (!Top<Screen>())
                BackOut();
            return isAtRest && Top<Screen>();
        });
    }
    Result Choose(std::int64_t roomId, int stars, const std::string& button) {
        Result result = PlayMatch(roomId, stars);
        if (result && (result = Reaches<PopupPostGameplay>()))
            result = TapOn(button);
        return result;
    }
    std::int64_t OfferedRoom() { return Reaches<PopupPreGameplay>() ? Top<PopupPreGameplay>()->RoomId : 0; }

    // Describes the first three rooms: their stars, > for the next one, - for locked ones.
    static std::string Lanterns() {
        std::string seen;
        for (int roomId = 1; roomId <= 3; ++roomId) {
            const LevelController& node = *BingoService::SceneMapStory->Scene->FindNode(roomId);
            const NodeState state = node.GetState();
            seen += state == NodeState::Complete  ? char('0' + node.StarQuantity)
                    : state == NodeState::Current ? '>'
                                                  : '-';
        }
        return seen;
    }
    void ExpectHonestBar() {
        const BingoCurrencyBar& bar = *BingoService::SceneMapStory->Hud->CurrencyBar;
        EXPECT_TRUE(bar.IsRunning());
        EXPECT_EQ(bar.DiamondsLabel->Caption, std::to_string(Stored(Diamonds)));
        EXPECT_EQ(bar.TreatsLabel->Caption, std::to_string(Stored(BnItemDefId::TREATS)));
    }
};

TEST_F(ToMapTest, UpdatesStarsAndCurrenciesAfterAMatch) {
    Start();
    EXPECT_EQ(Lanterns(), ">--");
    BingoService::EventBus->Send(OnMapShowCurrencyBar{false});
    EXPECT_FALSE(Shows("240"));
    BingoService::SceneMapStory->Hud->CurrencyBar->SetIsUsingCached(true);

    ASSERT_TRUE(Choose(1, 2, "ButtonNext"));
    EXPECT_EQ(OfferedRoom(), 2);
    EXPECT_EQ(Lanterns(), "2>-");
    ASSERT_TRUE(ComeToRest());
    ExpectHonestBar();

    ASSERT_TRUE(Choose(2, 0, "ButtonAgain"));
    EXPECT_EQ(OfferedRoom(), 2);
    ASSERT_TRUE(Choose(1, 3, "ButtonClose"));
    EXPECT_EQ(OfferedRoom(), 0);
    EXPECT_EQ(Lanterns(), "3>-");
    ExpectHonestBar();

    Restart();
    EXPECT_EQ(Lanterns(), "3>-");
    ExpectHonestBar();
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(ToMapTest, MatchesHaveTheirOwnMusicAndVoice) {
    Start();
    SoundPlayer& sounds = Game->Sounds();
    EXPECT_FALSE(sounds.FindPlaying(AudioDefs::MUSIC_THEME).empty());
    BingoService::Navigation->SetLocale("fr-CA");
    ASSERT_TRUE(BeginMatch(1));
    EXPECT_FALSE(sounds.FindPlaying(AudioDefs::MUSIC_GAMEPLAY).empty());
    ASSERT_TRUE(PlayUntil([&] { return !sounds.FindPlayingIn(AudioDefs::CATEGORY_VOICE).empty(); }));
    EXPECT_THAT(sounds.FindPlayingIn(AudioDefs::CATEGORY_VOICE).front()->Item->Id,
                testing::StartsWith(AudioDefs::VOICE_FR_CA));
    ASSERT_TRUE(EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose") && ComeToRest());
    EXPECT_FALSE(sounds.FindPlaying(AudioDefs::MUSIC_THEME).empty());
}

TEST_F(ToMapTest, OffersTheNextRoomAfterItLightsUp) {
    const auto isShowingNews = [] { return BingoService::SceneMapStory->Scene->IsShowingNews(); };
    Start();
    ASSERT_TRUE(Choose(1, 3, "ButtonNext") && PlayUntil(isShowingNews));
    ASSERT_TRUE(WaitFor<PopupPreGameplay>());
    EXPECT_FALSE(isShowingNews());

    // Tapping the room opens it at once, and it isn't offered again.
    ASSERT_TRUE(Choose(2, 3, "ButtonNext") && PlayUntil(isShowingNews) && TapOn("Level3"));
    EXPECT_TRUE(isShowingNews());
    ASSERT_TRUE(WaitFor<PopupPreGameplay>() && TapOn("Popup_PreGameplay/ButtonClose"));
    EXPECT_EQ(OfferedRoom(), 0);
}

TEST_F(ToMapTest, AnnouncesAnUnlockOnce) {
    Start({.Progress = 2});
    ASSERT_TRUE(Choose(3, 1, "ButtonNext"));
    ASSERT_TRUE(Reaches<PopupUnlockAccess>());
    EXPECT_TRUE(Shows("Your collection!"));
    ASSERT_TRUE(TapOn("ButtonContinue"));
    EXPECT_EQ(OfferedRoom(), 4);
    EXPECT_EQ(Find("ButtonCollection").Find<Sprite>()->Shade, Shade::Colour);
    EXPECT_EQ(Find("ButtonWheel").Find<Sprite>()->Shade, Shade::Grey);

    ASSERT_TRUE(Choose(3, 3, "ButtonNext"));
    EXPECT_FALSE(Reaches<PopupUnlockAccess>());
}

// An unused spin shows the wheel after each match, the full bank is shown once, and room 2 asks for a like.
TEST_F(ToMapTest, LimitsThePopupsAfterAMatch) {
    const struct {
        const char* Most;
        int Spins;
        bool HasMovedUp;
        std::vector<std::string> Seen;
    } cases[] = {{"1", 1, false, {"CollectionDisplayController"}},
                 {"1", 0, true, {}},
                 {"1", 0, false, {"PopupBankedReward"}},
                 {"1", 0, false, {"PopupSocialLike"}},
                 {"2", 1, false, {"CollectionDisplayController", "PopupSocialLike"}}};
    Settings.Config.erase("BankedReward_Enabled");
    Settings.Config["Social_LikePromptRooms"] = R"("[2]")";
    Start({.Progress = 3, .Items = {{BnItemDefId::AccessWheel, 1}}});
    Server().Db.Run("REPLACE INTO banks VALUES (?, 290)", UserId());
    std::vector<std::string> seen;
    const auto onPush = [&](const UIScreen& screen) { seen.push_back(screen.ClassName()); };
    BingoService::Screen->OnScreenPushed.Add(&onPush);
    for (const auto& [most, spins, hasMovedUp, expected] : cases) {
        Settings.Config["Popups_PostGameplayMax"] = most;
        Give({{BnItemDefId::SPIN, spins}});
        ASSERT_TRUE(PlayMatch(2, 0) && Reaches<PopupPostGameplay>());
        if (hasMovedUp)
            BingoPopup::Show<PopupLeaderboardBrag>([](auto& popup) { popup.Init({.FriendsOutRanked = 1}); });
        ASSERT_TRUE(Reaches<PopupPostGameplay>());
        seen.clear();
        Top<Popup>()->OnBack();
        ASSERT_TRUE(ComeToRest());
        EXPECT_EQ(seen, expected) << most << ' ' << spins << ' ' << hasMovedUp;
    }
    const PurchaseOfferUserState& offers = BingoService::OfferManager->UserState;
    EXPECT_EQ(offers.GetCount(PurchaseOfferType::PostGameHelp, "frequencyCount"), std::ssize(cases));
    BingoService::Screen->OnScreenPushed.Remove(&onPush);
}

TEST_F(ToMapTest, PopupOverTheResultBlocksNothing) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    DecideMatch(0);
    ASSERT_TRUE(WaitFor<PopupGameplayFinish>());
    BingoPopup::ShowMessage("Warning_MatchReport");
    ASSERT_TRUE(TapOn("Popup_PostGameplay/ButtonClose") && TapOn("Popup_Message/ButtonClose"));
    EXPECT_TRUE(ComeToRest());
}

TEST_F(ToMapTest, MatchEndClosesTheOptions) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    PressBack();
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
    EXPECT_TRUE(EndMatch(0));
}

TEST_F(ToMapTest, ClosedResultsLeadToTheMap) {
    Start();
    ASSERT_TRUE(OpenRoom(1));
    ASSERT_TRUE(PlayMatch(1, 0));
    BingoFlowTools::CloseScreens();
    EXPECT_EQ(OfferedRoom(), 0);
    EXPECT_TRUE(OpenRoom(1));
}

TEST_F(ToMapTest, FailedReportShowsNoResult) {
    Start();
    const auto alter = [&](std::function<void(BnMatchReportResponse&)> change) {
        Network.Alter<BnBatchMatchReportRequest>(
            [change](auto& response) { change(*response.MatchReportResponse); });
    };
    alter([](auto& response) { response.Result = BnMatchReportResult::FAILURE_INVALID; });
    alter([](auto& response) { response.Result = BnMatchReportResult::FAILURE_UNKNOWN; });
    alter([](auto& response) { response.Report = nullptr; });
    Network.LoseRequest(Report);
    for (int match = 1; match <= 4; ++match) {
        ASSERT_TRUE(PlayMatch(1, 0));
        EXPECT_TRUE(Top<PopupError>()) << match;
        ASSERT_TRUE(ComeToRest());
        EXPECT_EQ(Stored(Diamonds), 240 - 4 * match);
        ExpectHonestBar();
    }
    EXPECT_TRUE(OpenRoom(1));
}

TEST_F(ToMapTest, ReportsAFullDisk) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    Network.Refuse(Report).Times = NetworkTest::Always;
    ThisDevice.PersistentDataFolder = "/proc";  // has no free space
    ASSERT_TRUE(EndMatch(3));
    EXPECT_TRUE(Shows("Your device is full"));
}

TEST_F(ToMapTest, OverdueReportCausesNoSecondCharge) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    Network.Refuse(Report).Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(3));
    EXPECT_TRUE(Shows("trouble connecting to the servers"));
    ASSERT_TRUE(ComeToRest() && OpenRoom(1));
    Network.Mend();
    ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitForMap());
    EXPECT_EQ(Lanterns(), "3>-");
    EXPECT_EQ(Network.Count("/bnMatchStart"), 1);
}

TEST_F(ToMapTest, RoomWonElsewhereIsNotChargedAgain) {
    Start({.Progress = 1});
    ASSERT_TRUE(OpenRoom(2));
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 2); });
    const std::int64_t before = Stored(Diamonds);
    ASSERT_TRUE(TapOn("CardSelectButton_2") &&
                PlayUntil([&] { return Network.Count("/bnMatchStart") > 0; }) && WaitForMap());
    PlayFor(3);
    EXPECT_FALSE(Top<Popup>());
    EXPECT_EQ(Lanterns(), "11>");
    EXPECT_EQ(Stored(Diamonds), before);
    EXPECT_EQ(Owned(Diamonds), before);
    EXPECT_TRUE(PlayMatch(2, 0)) << "the room can still be played again";
}

TEST_F(ToMapTest, DiamondsSpentElsewhereLeadToTheStore) {
    Start();
    ASSERT_TRUE(OpenRoom(1));
    Server().Items.SetQuantity(UserId(), Diamonds, 1);
    ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitFor<PopupStore>());
    EXPECT_EQ(Owned(Diamonds), 1);
    EXPECT_TRUE(ComeToRest() && OpenRoom(1));
}

TEST_F(ToMapTest, OffersNoRoomWonElsewhereMeanwhile) {
    const struct {
        int RoomId, Stars, WonElsewhere;
        const char* Button;
        int Offered;
    } cases[] = {{1, 0, 1, "ButtonAgain", 0},
                 {2, 1, 3, "ButtonNext", 0},
                 {3, 2, 4, "ButtonNext", 0},    // an old room, played again
                 {5, 1, 6, "ButtonAgain", 5}};  // won here too
    Start();
    for (const auto& [roomId, stars, wonElsewhere, button, offered] : cases) {
        ASSERT_TRUE(OpenRoom(roomId) && TapOn("CardSelectButton_2") && WaitForFirstBall());
        Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), wonElsewhere); });
        ASSERT_TRUE(EndMatch(stars) && Reaches<PopupPostGameplay>() && TapOn(button));
        EXPECT_EQ(OfferedRoom(), offered) << roomId;
        EXPECT_EQ(BingoService::SceneMapStory->Scene->FindNode(wonElsewhere)->StarQuantity, 1) << roomId;
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(ToMapTest, ToleratesAResponseWithoutAUser) {
    Start();
    Network.Alter<BnBatchMatchReportRequest>(
        [](auto& response) { response.MatchReportResponse->User = nullptr; });
    ASSERT_TRUE(Choose(1, 1, "ButtonNext"));
    EXPECT_EQ(OfferedRoom(), 2);
    EXPECT_EQ(Lanterns(), "1>-");
}

TEST_F(ToMapTest, OffersNoWonRoomAfterAnError) {
    Start({.Progress = 1});
    ASSERT_TRUE(OpenRoom(2));
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 2); });
    Network.LoseRequest("/bn/sync").Times = NetworkTest::Always;
    ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitFor<PopupError>());
    Network.Mend();
    ASSERT_TRUE(TapOn("ButtonOk"));
    BingoService::Online->SyncUserState();
    ASSERT_TRUE(WaitForMap());
    EXPECT_EQ(BingoService::User->GetProgress(), 2);
    EXPECT_EQ(OfferedRoom(), 0);
}

TEST_F(ToMapTest, ShowsALateWinAtOnce) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    Network.LoseRequest(Report).Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(3) && ComeToRest());
    Network.Mend();
    PlayFor(1);
    BingoService::Online->SyncUserState();
    ASSERT_TRUE(PlayUntil([] { return BingoService::User->GetProgress() == 1; }));
    EXPECT_EQ(Lanterns(), "3>-");
}

TEST_F(ToMapTest, OnlyTheUnreportedRoomHasToWait) {
    Start({.Progress = 1});
    ASSERT_TRUE(BeginMatch(2));
    NetworkTest::Mishap& silence = Network.LoseRequest(Report);
    silence.DelaySeconds = 1000;
    silence.Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(3));
    EXPECT_EQ(Network.Count("/bn/sync"), 0) << "the player has waited enough";
    ASSERT_TRUE(ComeToRest() && OpenRoom(2) && TapOn("CardSelectButton_2") && WaitFor<PopupError>());
    EXPECT_EQ(Network.Count("/bnMatchStart"), 1);
    ASSERT_TRUE(ComeToRest() && PlayMatch(1, 0) && ComeToRest());

    Network.Mend();
    PlayFor(30);  // the last attempt ends, then retries pause
    ASSERT_TRUE(OpenRoom(2) && TapOn("CardSelectButton_2") && WaitForMap());
    EXPECT_EQ(Lanterns(), "13>");
}

TEST_F(ToMapTest, StoryGoesOnWithoutTheEvents) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    Network.LoseRequest(Report);
    Network.Refuse("/bnEventSync").Times = NetworkTest::Always;
    ASSERT_TRUE(EndMatch(3) && ComeToRest() && OpenRoom(2) && TapOn("CardSelectButton_2"));
    EXPECT_TRUE(WaitForFirstBall());
}

TEST_F(ToMapTest, RefusedStartLeadsBackToItsRoom) {
    Start();
    Network.Refuse("/bnMatchStart");
    ASSERT_TRUE(OpenRoom(1));
    ASSERT_TRUE(TapOn("CardSelectButton_2"));
    ASSERT_TRUE(TapOn("Popup_Error/ButtonOk"));
    EXPECT_EQ(OfferedRoom(), 1);
    ASSERT_TRUE(TapOn("CardSelectButton_2"));
    ASSERT_TRUE(WaitForFirstBall());
    EXPECT_EQ(Stored(Diamonds), 236);
}

TEST_F(ToMapTest, KilledMatchIsChargedOnce) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    PlayFor(5);
    Restart();
    EXPECT_EQ(Owned(Diamonds), 236);
    EXPECT_EQ(Lanterns(), ">--");
    ASSERT_TRUE(Choose(1, 1, "ButtonNext"));
    EXPECT_EQ(OfferedRoom(), 2);
}

TEST_F(ToMapTest, WithoutAMapTheGameCanOnlyQuit) {
    Network.Refuse("/bundles/map*").Times = NetworkTest::Always;
    Launch({.Progress = 0});
    ASSERT_TRUE(WaitFor<PopupError>());
    EXPECT_TRUE(Shows("problem with downloading"));
    ASSERT_TRUE(TapOn("Popup_Error/ButtonOk"));
    EXPECT_TRUE(PlayUntil([&] { return Game->Stage().HasQuit(); }));

    // A map that goes missing later on has the same effect.
    Network.Mend();
    Start();
    LoseMap(*this);
    BingoService::Navigation->GoHome();
    ASSERT_TRUE(TapOn("Popup_Error/ButtonOk"));
    EXPECT_TRUE(PlayUntil([&] { return Game->Stage().HasQuit(); }));
}

TEST_F(ToMapTest, MapOpensWithoutChapterPictures) {
    Network.Refuse("/bundles/gamestorychapter*").Times = NetworkTest::Always;
    Start();
    ASSERT_TRUE(Choose(1, 1, "ButtonNext"));
    EXPECT_GT(BingoService::ResourceFacade->CountErrors(), 0);
    EXPECT_EQ(OfferedRoom(), 2);
}

TEST_F(ToMapTest, RedeemsAdvertTokensOnArrival) {
    Network.Refuse(RunItemTxRequest::Route::Path);
    Start({.Items = {{BnItemDefId::TokenAdWatch, 3}}});
    EXPECT_EQ(Owned(BnItemDefId::TokenAdWatch), 3) << "kept for the next time";

    Network.Delay(RunItemTxRequest::Route::Path, 2);
    BingoFlowTools::Start(BingoFlowDoMap());
    ASSERT_TRUE(PlayUntil([&] { return Network.Count(RunItemTxRequest::Route::Path) == 2; }));
    PlayFor(1);
    EXPECT_FALSE(FindTapPlace(Game->Stage(), "Level1")) << "the popup would open over a match";
    ASSERT_TRUE(PlayUntil([&] { return Owned(BnItemDefId::TokenAdWatch) == 0; }));
    EXPECT_EQ(Network.Count(RunItemTxRequest::Route::Path), 2);
    EXPECT_GT(Owned(Diamonds), 240);
    EXPECT_TRUE(Reaches<PopupRedeemSuccess>());
}

TEST_F(ToMapTest, EmptyRedemptionShowsNoPopup) {
    Network.Refuse(RunItemTxRequest::Route::Path);
    Start({.Items = {{BnItemDefId::TokenAdWatch, 3}}});

    Network.Alter<RunItemTxRequest>(
        [](ItemTxResponse& response) { response.txOutput->txInstanceOutputs.clear(); });
    BingoFlowTools::Start(BingoFlowDoMap());
    EXPECT_FALSE(PlayUntil([] { return Top<Popup>() != nullptr; }, 10));
    EXPECT_EQ(Network.Count(RunItemTxRequest::Route::Path), 2);
}

}  // namespace bingo
