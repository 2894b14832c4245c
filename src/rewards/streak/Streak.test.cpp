// The streak in the whole game.
#include "analytics/SdksTest.h"
#include "app/settings/BingoPreferences.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/BingoSceneMapStory.h"
#include "map/MapHudController.h"
#include "online/records/BnCommon.h"
#include "online/records/BnStart.h"
#include "player/ClientManager.h"
#include "player/ServiceCoppa.h"
#include "rewards/streak/DailyRewardsController.h"
#include "rewards/streak/PopupDailyRewards.h"
#include "rewards/streak/StreakPrompts.h"
#include "server/social/Neighbours.h"
#include "social/account/RedeemPopups.h"
#include "store/screen/PopupStore.h"
#include "ui/PopupSystem.h"

namespace bingo {
namespace {

using namespace std::chrono_literals;
using testing::HasSubstr;

constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;
constexpr std::chrono::days Day(1);

class StreakTest : public GameTest {
  protected:
    void Arrive(EarlierStreak streak = {}) {
        Streak = streak;
        Launch({.Progress = 0});
    }
    static int Today() {  // the last day that the calendar shows as reached
        int day = 0;
        for (const auto* item : Top<PopupDailyRewards>()->Object().FindAllBelow<DailyRewardsItem>())
            day += item->ImageCard->Image != "day-future";
        return day;
    }
    static BingoCurrencyBar& Bar() {
        return *Top<PopupDailyRewards>()->Object().FindBelow<BingoCurrencyBar>();
    }
    static bool IsCounting() { return Top<PopupDailyRewards>()->panelNextReward->IsActive(); }

    Result WatchRepair() {
        const Result isAsked = TapOn("buttonWatchAd");
        return isAsked ? TapOn("Finish") : isAsked;
    }
    void ExpectNothingLeftBehind() {
        ASSERT_TRUE(ComeToRest());
        EXPECT_FALSE(BingoService::Popup->InteractionBlocker->IsBlocking());
        EXPECT_TRUE(BingoService::SceneMapStory->Hud->CurrencyBar->Object().IsActive());
        EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    }
};

TEST_F(StreakTest, BarShowsTheOldBalanceUntilTheClaim) {
    Arrive({.Days = 13});
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    const StreakCalendar calendar = StreakCalendar::Of(*BingoService::DailyRewards);
    std::string line;
    for (const StreakDay& day : calendar.Days)
        line += "(-)"[int(day.SegmentType)];
    EXPECT_TRUE(line.starts_with("(-----)(-----)")) << line;
    const DailyRewardsItem& today =
        *Top<PopupDailyRewards>()->Object().FindAllBelow<DailyRewardsItem>().at(13);
    EXPECT_TRUE(today.ImageGiftBox->Object().IsActive());
    EXPECT_EQ(today.labelItemQuantity->Caption, "40");
    EXPECT_EQ(Owned(Diamonds), 280);
    EXPECT_EQ(Bar().DiamondsLabel->Caption, "240");

    // The store takes over the currency bar, and gives it back.
    ASSERT_TRUE(TapOn("Popup_DailyRewards/diamondStoreButton"));
    ASSERT_TRUE(WaitFor<PopupStore>());
    PressBack();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Bar().DiamondsLabel->Caption, "240");
    EXPECT_TRUE(Shows("Day 14"));

    ASSERT_TRUE(TapOn("buttonContext"));
    EXPECT_TRUE(PlayUntil([&] { return Game->Stage().Find("FlyconCollection"); }, 1));
    EXPECT_FALSE(today.ImageGiftBox->Object().IsActive());
    EXPECT_TRUE(PlayUntil([] { return Bar().DiamondsLabel->Caption == "280"; }, 1));
    EXPECT_TRUE(PlayUntil([] { return !Top<PopupDailyRewards>(); }));
    ExpectNothingLeftBehind();

    // Returning home isn't a login.
    BingoService::Navigation->GoHome();
    EXPECT_FALSE(WaitFor<PopupDailyRewards>(5));
}

TEST_F(StreakTest, ClosingAfterMidnightShowsTheNextDay) {
    Arrive();
    ASSERT_TRUE(ComeToRest());
    Arrive();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_TRUE(Shows("11:59:"));
    EXPECT_EQ(Owned(Diamonds), 245);

    const std::int64_t treats = Owned(BnItemDefId::TREATS);
    SkipTime(12h);
    PlayFor(1.5);
    EXPECT_TRUE(Shows("00:00:00"));
    ASSERT_TRUE(TapOn("buttonContext"));
    ASSERT_TRUE(WaitFor<PopupWait>());
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 2);
    EXPECT_EQ(Bar().TreatsLabel->Caption, std::to_string(treats));
    EXPECT_EQ(Owned(BnItemDefId::TREATS), treats + 2);
}

TEST_F(StreakTest, NewDayOpensTheCalendarWithoutALogin) {
    Arrive();
    ASSERT_TRUE(ComeToRest());
    SkipTime(Day);  // the window stays open overnight
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 2);
    ASSERT_TRUE(ComeToRest() && BeginMatch(1));
    SkipTime(Day);
    ASSERT_TRUE(EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose") && WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 3);
    ExpectNothingLeftBehind();
    EXPECT_FALSE(WaitFor<PopupDailyRewards>(3));
}

TEST_F(StreakTest, SlowLineLeavesTheMapUsable) {
    for (const bool isCalendarOpen : {false, true}) {  // overnight
        SCOPED_TRACE(isCalendarOpen);
        Arrive();
        ASSERT_TRUE(isCalendarOpen ? WaitFor<PopupDailyRewards>() : ComeToRest());
        Network.Delay("/bn/sync", 20);
        SkipTime(Day);
        Game->Stage().OnFocussed.Raise(true);  // the player is back, and the state is synced
        PlayFor(0.2);
        if (isCalendarOpen)
            PressBack();
        EXPECT_FALSE(WaitFor<PopupWait>(15));
        EXPECT_TRUE(WaitFor<PopupDailyRewards>());
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(StreakTest, CalendarWaitsForTheEndOfAMatch) {
    Arrive();
    ASSERT_TRUE(ComeToRest());
    SkipTime(Day);
    ASSERT_TRUE(PlayUntil([] { return BingoService::DailyRewards->HasTriedToday(); }));
    ASSERT_TRUE(BeginMatch(1));
    EXPECT_FALSE(WaitFor<PopupDailyRewards>(5));
    EXPECT_TRUE(EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose") && WaitFor<PopupDailyRewards>());
}

TEST_F(StreakTest, ShowsAnUnseenPaymentInTheNextRun) {
    Arrive();
    ASSERT_TRUE(
        PlayUntil([&] { return BingoService::ClientManager->IsLoggedIn() && Owned(Diamonds) > 240; }));
    for (const bool isNews : {true, false}) {
        Arrive();  // the first time, the run before has ended without showing the map
        ASSERT_TRUE(WaitFor<PopupDailyRewards>());
        EXPECT_EQ(IsCounting(), !isNews);
        EXPECT_EQ(Owned(Diamonds), 245);
    }
}

TEST_F(StreakTest, EveningVisitsInNewYorkKeepTheStreak) {
    Time.SetUtcNow(*FromText<Date>("2027-01-04T23:30"));  // in New York it is Monday, half past six
    Time.SetLocalOffsetMinutes(-5 * 60);
    for (int visit = 0; visit < 7; ++visit, SkipTime(visit % 2 == 1 ? 25h : 23h)) {
        Arrive();
        ASSERT_TRUE(WaitFor<PopupDailyRewards>());
        EXPECT_EQ(Today(), 1 + (visit + 1) / 2);
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(StreakTest, FriendsAddToTheReward) {
    Arrive({.Days = 1});
    ASSERT_TRUE(ComeToRest() && RestartAs("Otter"));

    for (const bool isSpinDay : {true, false}) {
        const std::int64_t before = Stored(Diamonds);
        SkipTime(Day);
        Arrive();
        ASSERT_TRUE(WaitFor<PopupDailyRewards>());
        EXPECT_TRUE(Shows("5 friends ="));
        const PopupDailyRewards& popup = *Top<PopupDailyRewards>();
        EXPECT_EQ(popup.panelTotalRewardB->IsActive(), isSpinDay);
        const auto& diamonds = isSpinDay ? popup.labelTotalRewardQuantityB : popup.labelTotalRewardQuantityA;
        EXPECT_EQ(diamonds->Caption, std::to_string(Stored(Diamonds) - before));
        EXPECT_EQ(Bar().DiamondsLabel->Caption, std::to_string(before));
    }
}

TEST_F(StreakTest, AdvertRepairsTheStreakAndDecliningEndsIt) {
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(WatchRepair());
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
    EXPECT_EQ(Owned(Diamonds), 248);

    SkipTime(2 * Day);
    Arrive();
    ASSERT_TRUE(WaitFor<PopupDailyRewardsRepairStreak>());
    PressBack();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 1);
    EXPECT_EQ(Owned(Diamonds), 253);
}

TEST_F(StreakTest, NothingOpensBelowTheAdvert) {
    Arrive({.Days = 3, .DaysMissed = 1});
    const auto canOpenRoom = [&] { return FindTapPlace(Game->Stage(), "Level1").has_value(); };
    ASSERT_TRUE(TapOn("buttonWatchAd"));
    EXPECT_TRUE(PlayUntil([&] { return canOpenRoom() || FindShownPlace(Game->Stage(), "StandInDialog"); }));
    EXPECT_FALSE(canOpenRoom());
}

TEST_F(StreakTest, OffersAnUnansweredRepairAgain) {
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(WaitFor<PopupDailyRewardsRepairStreak>());

    // The game is killed, and in the next run a match begins before the repair can be offered.
    Server().Items.SetQuantity(UserId(), BnItemDefId::TokenAdWatch, 1);
    Network.Delay("/runitx", 5);
    Arrive();
    ASSERT_TRUE(WaitForMap() && BeginMatch(1) && EndMatch(0));
    ASSERT_TRUE(TapOn("Popup_PostGameplay/ButtonClose"));
    ASSERT_TRUE(WatchRepair());
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
}

TEST_F(StreakTest, OffersNoRepairWithoutAdverts) {
    Settings.Config["EnableAds"] = "0";
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_TRUE(IsCounting());
    SkipTime(Day);
    Arrive();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 1);
    EXPECT_TRUE(Shows("Friend bonus") && Shows("Connect with friends"));

    // A child's streak begins anew at once.
    Settings.Config.erase("EnableAds");
    SkipTime(2 * Day);
    Arrive();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_FALSE(IsCounting());
    EXPECT_FALSE(Shows("Friend bonus"));
}

TEST_F(StreakTest, SettingDisablesRepairs) {
    Settings.Config["EnableAutoDontRepairStreak"] = "1";
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_TRUE(IsCounting());
}

TEST_F(StreakTest, KeepsTheStreakDespiteNetworkFailures) {
    Arrive({.Days = 3, .DaysMissed = 1});
    Network.LoseRequest(AdvertViewRequest::Route::Path).Times = 2;
    ASSERT_TRUE(WatchRepair());
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);

    SkipTime(2 * Day);
    Arrive();
    Network.LoseRequest("/repairStreakWatchAd").Times = NetworkTest::Always;
    ASSERT_TRUE(WatchRepair());
    ASSERT_TRUE(WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("Your streak couldn't be updated"));
    EXPECT_EQ(Network.Count("/drDontRepairStreak"), 0);
    PressBack();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_TRUE(IsCounting());
    ExpectNothingLeftBehind();
}

TEST_F(StreakTest, SilentServerDelaysTheRepair) {
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(TapOn("buttonWatchAd") && Play("wait Finish"));
    Network.Delay("*", 1000).Times = NetworkTest::Always;
    ASSERT_TRUE(TapOn("Finish") && WaitFor<PopupMessage>(65)) << "not more than two time-outs";
    PressBack();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>() && ComeToRest());

    Network.Mend();
    ASSERT_TRUE(BeginMatch(1) && EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose"));
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
}

TEST_F(StreakTest, OneTimeOutDoesNotStopTheRepair) {
    Arrive({.Days = 3, .DaysMissed = 1});
    Network.Delay("/repairStreakWatchAd", 1000);
    ASSERT_TRUE(WatchRepair() && WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
    EXPECT_EQ(Owned(Diamonds), 248);
}

TEST_F(StreakTest, KeepsTheStreakIfTheNonceWasUsedElsewhere) {
    Arrive({.Days = 3, .DaysMissed = 1});
    const auto useUp = [&] {
        Server().Db.Run("UPDATE advertKeys SET nonce = 'next' WHERE user = ?", UserId());
    };
    ASSERT_TRUE(WaitFor<PopupDailyRewardsRepairStreak>());
    useUp();
    ASSERT_TRUE(WatchRepair() && WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);

    SkipTime(2 * Day);
    Arrive();
    ASSERT_TRUE(Play("until Finish buttonWatchAd"));
    useUp();
    ASSERT_TRUE(TapOn("Finish") && WaitFor<PopupMessage>());
    EXPECT_EQ(Network.Count("/drDontRepairStreak"), 0);
}

TEST_F(StreakTest, AdvertStillPaysIfSettledElsewhere) {
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(WaitFor<PopupDailyRewardsRepairStreak>());
    Server().Ask(DontRepairStreakRequest(), {UserId()});
    const std::int64_t before = Stored(Diamonds);
    Network.Delay("/runitx", 2);
    ASSERT_TRUE(WatchRepair() && PlayUntil([&] { return Network.Count("/runitx") > 0; }));
    PlayFor(1);
    EXPECT_FALSE(FindTapPlace(Game->Stage(), "Level1")) << "the calendar would open over a match";
    ASSERT_TRUE(WaitFor<PopupRedeemSuccess>());
    PressBack();
    EXPECT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Owned(Diamonds), before + 10);
}

TEST_F(StreakTest, KeepsTheStreakIfTheStoreFailsToStart) {
    Network.Refuse("/iap/startIapSystem").Times = 2;
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(WatchRepair() && WaitFor<PopupMessage>());
    EXPECT_EQ(Network.Count("/drDontRepairStreak"), 0);
}

TEST_F(StreakTest, KeepsTheStreakUntilTheAdvertIsReported) {
    Arrive({.Days = 3, .DaysMissed = 1});
    // The report arrives just after the second claim.
    Network.LoseRequest(AdvertViewRequest::Route::Path).Times = 4;
    Network.Delay("/repairStreakWatchAd", 1).Times = 2;
    ASSERT_TRUE(WatchRepair() && WaitFor<PopupMessage>());
    EXPECT_EQ(Network.Count("/drDontRepairStreak"), 0);
}

// An advert network that reports views to the services itself, after the advert has ended.
struct OtherAdvertsTest : StreakTest {
    OtherAdvertsTest() { FakeSdks.Adverts = &Adverts; }
    ~OtherAdvertsTest() override { Kill(); }
    void WatchRepair() {
        ASSERT_TRUE(TapOn("buttonWatchAd") && PlayUntil([this] { return bool(Adverts.Respond); }));
        Adverts.Respond(IAdvertSdk::Offer::Available, "ad");
        ASSERT_TRUE(PlayUntil([this] { return bool(Adverts.Finish); }));
        Adverts.Finish(IAdvertSdk::Finished);
    }
    void Report() { Server().Ask(AdvertViewRequest{"view"}, {UserId()}); }

    AdvertSdkTest Adverts;
};

TEST_F(OtherAdvertsTest, LateReportRepairsTheStreak) {
    Arrive({.Days = 3, .DaysMissed = 1});
    WatchRepair();
    PlayFor(0.5);
    Report();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
}

TEST_F(OtherAdvertsTest, VeryLateReportRepairsTheStreakOnTheNextArrival) {
    Arrive({.Days = 3, .DaysMissed = 1});
    WatchRepair();
    ASSERT_TRUE(WaitFor<PopupMessage>());
    Report();
    ASSERT_TRUE(ComeToRest() && BeginMatch(1) && EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose"));
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
}

TEST_F(StreakTest, OffersTheRepairAgainIfTheAdvertIsUsedUp) {
    constexpr auto Path = "/repairStreakWatchAd";
    Arrive({.Days = 3, .DaysMissed = 1});
    Network.LoseRequest(Path).Times = 2;
    ASSERT_TRUE(WatchRepair() && WaitFor<PopupMessage>());
    PressBack();
    ASSERT_TRUE(ComeToRest() && BeginMatch(1));
    Server().Ask(ClaimEscrowRewardsRequest(), {UserId()});  // another device takes the advert for the store
    ASSERT_TRUE(EndMatch(0) && TapOn("Popup_PostGameplay/ButtonClose"));
    ASSERT_TRUE(WaitFor<PopupDailyRewardsRepairStreak>() && WatchRepair() && WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
}

TEST_F(StreakTest, LostRepairResponsePaysOnce) {
    Arrive({.Days = 3, .DaysMissed = 1});
    Network.LoseResponse("/repairStreakWatchAd");
    ASSERT_TRUE(WatchRepair());
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 4);
    EXPECT_EQ(Owned(Diamonds), 248);
    ExpectNothingLeftBehind();
}

TEST_F(StreakTest, ClosingEarlyLeavesNothingBehind) {
    Arrive({.Days = 3});
    ASSERT_TRUE(PlayUntil([] { return Top<PopupDailyRewards>(); }));
    Top<PopupDailyRewards>()->OnBack();
    ExpectNothingLeftBehind();

    SkipTime(Day);
    Arrive();
    ASSERT_TRUE(TapOn("buttonContext"));
    PlayFor(0.2);
    PressBack();
    ExpectNothingLeftBehind();
    BingoPopup::AddCurrencyBar(Game->Stage().Root);
    EXPECT_EQ(Game->Stage().Find("FlyconCollection"), nullptr);
}

TEST_F(StreakTest, SecondLoginStartsAfresh) {
    Arrive({.Days = 3, .DaysMissed = 1});
    ASSERT_TRUE(WaitFor<PopupDailyRewardsRepairStreak>());
    BingoService::Navigation->EnterAccount();
    ASSERT_TRUE(PlayUntil([] { return !Top<PopupDailyRewardsRepairStreak>(); }));
    ASSERT_TRUE(WaitFor<PopupDailyRewardsRepairStreak>());
    PressBack();
    ASSERT_TRUE(WaitFor<PopupDailyRewards>());
    EXPECT_EQ(Today(), 1);

    BingoService::Navigation->EnterAccount();
    ASSERT_TRUE(PlayUntil([] { return Top<PopupDailyRewards>() && IsCounting(); }));
    ExpectNothingLeftBehind();
}

TEST_F(StreakTest, FailedRestartShowsNoCalendar) {
    constexpr auto Path = "/startDailyRewards";
    Arrive();
    ASSERT_TRUE(ComeToRest());
    Network.Refuse(Path);
    Network.LoseResponse(Path);
    Network.Alter(Path, [](std::string& body) { body = "{}"; });
    for (int failure = 0; failure < 3; ++failure) {
        SCOPED_TRACE(failure);
        Arrive();  // today is paid after this start at the latest
        ASSERT_TRUE(ComeToRest());
        Arrive();
        ASSERT_TRUE(WaitFor<PopupDailyRewards>());
        SkipTime(Day);
        ASSERT_TRUE(TapOn("buttonContext") && WaitFor<PopupWait>());
        ASSERT_TRUE(PlayUntil([] { return BingoService::Screen->ScreenCount() == 0; }));
        EXPECT_FALSE(WaitFor<PopupDailyRewards>(2));
        ExpectNothingLeftBehind();
        EXPECT_EQ(Owned(BnItemDefId::SPIN), Stored(BnItemDefId::SPIN));
    }
}

TEST_F(StreakTest, LogsAMissingPolicyAndContinues) {
    Network.Alter<BnStartRequest>(
        [](BnStartResponse& response) { response.dailyRewardsStartResponse->policyName = "odd"; });
    Arrive();
    ASSERT_TRUE(WaitForMap());
    EXPECT_FALSE(WaitFor<PopupDailyRewards>(2));
    EXPECT_THAT(Logged.Texts, testing::Contains(HasSubstr("does not contain policy with name [odd]")));
}

TEST_F(StreakTest, BonusPromptShowsTwoRewards) {
    Start();
    const auto& prompt = BingoPopup::Show<PopupDailyRewardsBonus>(
        [](PopupDailyRewardsBonus& it) { it.Setup({}, {{BnItemDefId::SPIN, 2}, {Diamonds, 77}}); });
    EXPECT_EQ(prompt.labelFinalRewardA->Caption, "77");
    EXPECT_TRUE(prompt.panelItemSpinsDouble->IsSelfActive() &&
                prompt.panelItemDiamondsSingle->IsSelfActive());
    EXPECT_FALSE(prompt.panelRewardSingle->IsSelfActive() || prompt.panelItemTreats->IsSelfActive());
}

}  // namespace
}  // namespace bingo
