// The timed bonus in the whole game.
#include "analytics/adverts/PopupPromptAdWatch.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "online/records/Account.h"
#include "online/records/BnCommon.h"
#include "online/records/Iap.h"
#include "online/records/ItemTx.h"
#include "player/User.h"
#include "rewards/bonus/BonusRewardsButton.h"
#include "rewards/bonus/BonusRewardsController.h"
#include "server/Services.h"
#include "social/account/BingoSocialAccountLink.h"
#include "social/account/RedeemPopups.h"
#include "store/screen/PopupStore.h"

namespace bingo {
namespace {

using namespace std::chrono_literals;

constexpr auto ClaimPath = "/bnBonusRewardScheduledClaim", AdvertPath = "/bnBonusRewardAdWatchClaim";

class BonusTest : public GameTest {
  protected:
    void SetUp() override { Start({.Items = {{BnItemDefId::SOFT_CURRENCY, 100}}}); }

    BonusRewardsButton& Bonus() { return *Game->Stage().FindComponent<BonusRewardsButton>(); }
    std::int64_t Diamonds() { return Owned(BnItemDefId::SOFT_CURRENCY); }
    Result Collect() { return Play("wait \"Collect\"\nwait buttonCollectReward\ntap buttonCollectReward"); }
    Result Watch() { return Play("until Finish buttonWatchAd\ntap Finish"); }
    Result WatchTooLate() {
        const Result isAsked = Play("wait \"Collect\"\ntap buttonCollectReward\nwait buttonWatchAd");
        SkipTime(11min);
        return isAsked ? Watch() : isAsked;
    }
    Result Ends() {
        return PlayUntil([&] { return !Bonus().IsBusy(); });
    }
};

TEST_F(BonusTest, PaysTwiceWithAnAdvertAndCountsDownAgain) {
    for (const int expected : {120, 140}) {  // the second advert is signed with the next nonce
        ASSERT_TRUE(Collect());
        EXPECT_TRUE(FindShownPlace(Game->Stage(), "PanelSpinner"));
        EXPECT_FALSE(FindShownPlace(Game->Stage(), "labelButtonTimer")) << "the spinner is in its place";
        ASSERT_TRUE(TapOn("buttonCollectReward"));
        ASSERT_TRUE(Watch());
        ASSERT_TRUE(Ends());
        EXPECT_EQ(Diamonds(), expected);
        EXPECT_TRUE(Shows("03:59:"));
        SkipTime(4h);
    }
    EXPECT_EQ(Network.Count(ClaimPath), 2);
    EXPECT_EQ(Network.Count("/bn/sync"), 1) << "on the return to the game: adverts need no sync";

    SkipTime(-1h);
    Restart();
    EXPECT_TRUE(Shows("00:59:"));
    ASSERT_TRUE(TapOn("buttonCollectReward"));
    EXPECT_TRUE(WaitFor<PopupStore>());
}

TEST_F(BonusTest, CollectingElsewhereRestartsTheCountdown) {
    Settings.Config["EnableAds"] = "0";
    Restart();
    Server().Ask(BnBonusRewardScheduledClaimRequest(), {UserId()});
    ASSERT_TRUE(Collect() && Play("wait \"03:59:\""));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(Diamonds(), 110);
}

TEST_F(BonusTest, FailedClaimsNeverPayTwice) {
    Network.Refuse(ClaimPath);
    Network.LoseResponse(ClaimPath);
    Network.Alter(ClaimPath, [](std::string& body) { body = "{}"; });
    for (const int expected : {100, 110, 110}) {
        ASSERT_TRUE(Collect());
        ASSERT_TRUE(WaitFor<PopupError>());
        ASSERT_TRUE(ComeToRest());
        EXPECT_EQ(Diamonds(), expected);
    }

    SkipTime(4h);
    Network.LoseResponse(AdvertPath);
    ASSERT_TRUE(Collect());
    ASSERT_TRUE(Watch());
    ASSERT_TRUE(WaitFor<PopupError>());
    ASSERT_TRUE(Ends());
    EXPECT_EQ(Diamonds(), 130);

    // The lost response contained the next nonce, so the game must fetch a new one.
    ASSERT_TRUE(ComeToRest());
    SkipTime(4h);
    ASSERT_TRUE(Collect() && Watch() && Ends());
    EXPECT_EQ(Diamonds(), 150);
}

TEST_F(BonusTest, AdvertPaysEvenIfTheStoreFailedToStart) {
    Network.Refuse(StartIapSystemRequest::Route::Path);
    Restart();
    ASSERT_TRUE(Collect() && Watch() && Ends());
    EXPECT_EQ(Diamonds(), 120);
}

TEST_F(BonusTest, LateAdvertPaysOnTheMap) {
    ASSERT_TRUE(WatchTooLate() && WaitFor<PopupRedeemSuccess>());
    EXPECT_EQ(Diamonds(), 120);
}

TEST_F(BonusTest, LateAdvertWaitsForTheMatchToEnd) {
    Network.Delay(AdvertPath, 4);
    ASSERT_TRUE(WatchTooLate() && BeginMatch(1));
    const std::int64_t before = Stored(BnItemDefId::SOFT_CURRENCY);
    EXPECT_FALSE(WaitFor<PopupRedeemSuccess>(4));
    ASSERT_TRUE(EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose") && WaitFor<PopupRedeemSuccess>());
    EXPECT_EQ(Diamonds(), before + 10);
}

TEST_F(BonusTest, RefusedAdvertPaysAtOnce) {
    const std::function<void()> causes[] = {
        [&] {  // another advert was watched on another device
            Server().Db.Run("UPDATE advertKeys SET nonce = 'the next one' WHERE user = ?", UserId());
        },
        [&] { Network.LoseRequest(AdvertViewRequest::Route::Path).Times = 2; }};
    std::int64_t expected = 100;
    for (const auto& cause : causes) {
        ASSERT_TRUE(Collect() && Play("until Finish buttonWatchAd"));
        cause();
        ASSERT_TRUE(TapOn("Finish") && WaitFor<PopupRedeemSuccess>());
        EXPECT_EQ(Diamonds(), expected += 20);
        ASSERT_TRUE(ComeToRest());
        SkipTime(4h);
    }
}

TEST_F(BonusTest, WaitsForTheReportOfAnAdvert) {
    Network.LoseRequest(AdvertViewRequest::Route::Path).Times = 2;
    ASSERT_TRUE(Collect() && Watch() && PlayUntil([this] { return Network.Count(AdvertPath) > 0; }));
    Server().Ask(AdvertViewRequest{"view"}, {UserId()});
    ASSERT_TRUE(Ends());
    EXPECT_EQ(Diamonds(), 120);
}

TEST_F(BonusTest, AnnouncesThatAnAdvertWillPayLater) {
    Network.Refuse(RunItemTxRequest::Route::Path);
    ASSERT_TRUE(WatchTooLate() && WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("It will come later"));
    Restart();
    EXPECT_EQ(Diamonds(), 120);
}

TEST_F(BonusTest, LateAdvertPaysWithoutARestart) {
    Network.Refuse(RunItemTxRequest::Route::Path);
    Network.Delay(RunItemTxRequest::Route::Path, 100).Respond = [](const WebRequest&) {
        return WebResponse();
    };
    ASSERT_TRUE(WatchTooLate() && WaitFor<PopupMessage>());
    PressBack();
    ASSERT_TRUE(WaitFor<PopupRedeemSuccess>(700));
    EXPECT_EQ(Diamonds(), 120);
}

TEST_F(BonusTest, EachAccountHasItsOwnBonus) {
    ASSERT_TRUE(Collect() && Watch() && Ends());
    const ExternalAuthentication mail{"Email", "otter@example.com", "secret#1"};
    const std::int64_t other = Server().Ask(CreateUserRequest{"Other", {mail}}).user->zarnUserId;
    BingoSocialAccountLink{WrapperType::QuillmereSocial, mail.id, mail.token}.SwitchAccount();
    ASSERT_TRUE(PlayUntil([&] { return BingoService::User->GetZeltaUserId() == other; }) && ComeToRest());

    const std::int64_t before = Diamonds();
    ASSERT_TRUE(Collect() && Watch() && Ends());
    EXPECT_EQ(Diamonds(), before + 20);
}

TEST_F(BonusTest, OffersNoAdvertToABusyPlayer) {
    for (const bool isInMatch : {false, true}) {
        Network.Delay(ClaimPath, 1);
        ASSERT_TRUE(Collect());
        ASSERT_TRUE(isInMatch ? BeginMatch(1) : OpenRoom(1));
        EXPECT_FALSE(WaitFor<PopupPromptAdWatch>(4));
        BingoService::Navigation->GoHome();
        ASSERT_TRUE(ComeToRest());
        EXPECT_TRUE(Shows("03:59:"));
        SkipTime(4h);
    }
}

TEST_F(BonusTest, OffersNoAdvertOnTheWayToAMatch) {
    const auto isShowingReward = [this] { return Bonus().psRewardCollected->IsActive(); };
    ASSERT_TRUE(Collect() && OpenRoom(1) && PlayUntil(isShowingReward));
    ASSERT_TRUE(PlayUntil([&] { return !isShowingReward(); }));
    PlayFor(0.25);  // so that the offer is due while the map fades
    ASSERT_TRUE(TapOn("CardSelectButton_2"));
    EXPECT_FALSE(WaitFor<PopupPromptAdWatch>(1));
}

TEST_F(BonusTest, StoppedClaimFreesTheButton) {
    ASSERT_TRUE(Collect());
    PlayFor(0.5);
    BingoFlowTools::StopAll();
    PlayFor(0.1);
    EXPECT_FALSE(Bonus().IsBusy());
    EXPECT_FALSE(Shows("+10!"));
}

}  // namespace
}  // namespace bingo
