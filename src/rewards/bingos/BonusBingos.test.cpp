#include "foundation/saving/Files.h"
#include "main/Look.h"
#include "map/PopupPostGameplay.h"
#include "match/BingoGame.h"
#include "match/popup/GameplayPopups.h"
#include "platform/sdk/StandIn.h"
#include "player/InventoryTools.h"
#include "rewards/bingos/BonusBingoWatchAdThrottle.h"
#include "rewards/bingos/PopupBonusBingo.h"
#include "server/Services.h"
#include "store/screen/StoreTest.h"
#include "ui/StandardPopups.h"

namespace bingo {

class BonusBingosTest : public StoreTest {
  protected:
    static constexpr auto Purchase = "/bnMatchPurchaseBonusBingo", End = "Popup_BonusBingo/ButtonClose",
                          Buy = "ButtonBuyBingos/Label";  // hidden while the button shows a spinner

    // Begins a match with the given number of diamonds.
    void Begin(int diamonds) {
        Start({.Progress = 2});
        ASSERT_TRUE(BeginMatch(2));
        Give({{Diamonds, diamonds}, {Treats, 10}});
    }
    static BingoGame& Match() { return *BingoService::Game; }
    static BingoCounter& Counter() { return Match().BingoGameStatsHandler.BingoCounter; }
    void FirePowerPlay() {  // which waits for a square
        Match().PowerPlayMeter.HeatCollector.Fill();
        PlayFor(0.1);
        Match().PowerPlayMeter.SelectIcon(1);
    }
    Result RunOut() {
        Counter().SetLimit(Counter().BingoOrder());
        return WaitFor<PopupBonusBingo>();
    }
    bool HasReported(const std::string& change) const {  // reported to analytics
        return ReadFile(Data.Path() / StandInHost::RecordName)->find('"' + change) != std::string::npos;
    }
    Result WaitForNextBall() {
        return PlayUntil([before = Match().Balls.size()] { return Match().Balls.size() > before; });
    }
};

TEST_F(BonusBingosTest, NoBallIsCalledDuringTheOffer) {
    Begin(50);
    ASSERT_TRUE(RunOut());
    EXPECT_TRUE(Shows("Play on with 2 bingos"));
    const std::size_t balls = Match().Balls.size();
    PlayFor(15);
    ASSERT_TRUE(TapOn(End) && WaitFor<PopupGameplayFinish>() && WaitFor<PopupPostGameplay>());
    EXPECT_EQ(Match().Balls.size(), balls);
    EXPECT_EQ(Stored(Diamonds), 50);
}

TEST_F(BonusBingosTest, IgnoresTapsMeantForTheMatch) {
    Begin(50);
    Counter().SetLimit(Counter().BingoOrder());
    ASSERT_TRUE(PlayUntil([] { return Top<PopupBonusBingo>(); }));
    for (int step = 0; step < Clock::StepsPerSecond; ++step) {
        for (const char* const button : {"ButtonBuyBingos", "ButtonClose"})
            Tap(Game->Stage(), Top<PopupBonusBingo>()->Object().FindDescendant(button)->WorldPosition());
        Step();
        ASSERT_TRUE(Top<PopupBonusBingo>()) << step;
    }
    EXPECT_EQ(Network.Count(Purchase), 0);
    EXPECT_TRUE(TapOn(Buy) && WaitForNextBall());
}

TEST_F(BonusBingosTest, MatchCanBeWonAfterBothOffers) {
    Begin(50);
    Network.Delay(Purchase, 1);
    ASSERT_TRUE(RunOut());
    EXPECT_EQ(Top<PopupBonusBingo>()->diamondCostLabel->Caption, "9");
    ASSERT_TRUE(TapOn(Buy));
    Top<PopupBonusBingo>()->OnPlayClick();
    ASSERT_TRUE(WaitForNextBall());
    EXPECT_EQ(Network.Count(Purchase), 1);
    EXPECT_EQ(Owned(Diamonds), 41);
    EXPECT_TRUE(HasReported("BONUS_BINGO_PURCHASE"));

    ASSERT_TRUE(RunOut());
    EXPECT_TRUE(Shows("Play on with 3 bingos") && Shows("+1"));
    ASSERT_TRUE(TapOn(Buy) && WaitForNextBall());
    EXPECT_EQ(Owned(Diamonds), 26);
    EXPECT_FALSE(Match().BonusBingosHandler.IsBonusBingoAvailable());
    ASSERT_TRUE(EndMatch(2));
    EXPECT_EQ(Stored(InventoryTools::GetStarItemDefId(2)), 2);
}

TEST_F(BonusBingosTest, GrantsAllBingosEvenPastTheLimit) {
    Begin(50);
    Counter().SetOrder(Counter().BingoLimit() + 3);
    ASSERT_TRUE(WaitFor<PopupBonusBingo>() && TapOn(Buy) && WaitForNextBall());
    EXPECT_EQ(Counter().NumberRemaining(), 2);
}

TEST_F(BonusBingosTest, PowerPlayKeepsWaitingForASquare) {
    Begin(50);
    FirePowerPlay();
    ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitForNextBall());
    ASSERT_TRUE(Match().PowerPlayMeter.HasActivePowerPlay());
    const auto daubed = [] { return Match().Cards[0].DaubedBitmask; };
    const int before = daubed();
    for (BingoSquare& square : Match().Cards[0].Squares)
        Match().TapSquare(square);
    EXPECT_EQ(daubed(), before) << "taps choose a square for the power play";
}

TEST_F(BonusBingosTest, TheEndCancelsAWaitingPowerPlay) {
    Begin(50);
    FirePowerPlay();
    ASSERT_TRUE(PlayUntil([] { return Match().Cards[0].IsSelecting; }));
    ASSERT_TRUE(EndMatch(1));
    EXPECT_FALSE(Match().Cards[0].IsSelecting);
    EXPECT_EQ(Stored(Treats), 10);
}

TEST_F(BonusBingosTest, EventMatchesOfferBingosToo) {
    Start({.Progress = 7, .Items = {{Diamonds, 50}}});
    ASSERT_TRUE(TapOn("ButtonEvent") && TapOn("ButtonJoin") && TapOn("CardSelectButton_2") &&
                WaitForFirstBall());
    ASSERT_EQ(Match().Meta->Type, BnMatchType::MatchEvent);
    const std::int64_t before = Stored(Diamonds);
    ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitForNextBall());
    EXPECT_EQ(Stored(Diamonds), before - 9);
    EXPECT_TRUE(HasReported("EVENT_BONUS_BINGO_PURCHASE"));
    ASSERT_TRUE(EndMatch(2));
    EXPECT_FALSE(Top<PopupError>());
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
}

TEST_F(BonusBingosTest, CountsItemsWonAndSpentInTheMatch) {
    Begin(9);
    ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitForNextBall());
    BingoService::Inventory->AddQuantity(Diamonds, 15);
    BingoService::Inventory->AddQuantity(Treats, -4);
    ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitForNextBall());
    EXPECT_EQ(Owned(Diamonds), 0);
    EXPECT_EQ(Owned(Treats), 7);
    EXPECT_EQ(Stored(Treats), 7);
}

TEST_F(BonusBingosTest, TooFewDiamondsLeadToTheStoreAndBack) {
    Settings.Config["standin.Payment"] = "pay";
    Begin(8);
    ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitForTiles());
    EXPECT_EQ(Network.Count(Purchase), 0);
    ASSERT_TRUE(TapOn("com.zarn.bingo.diamonds100") && PlayUntil([this] { return Owned(Diamonds) == 108; }));
    PlayFor(2);
    if (Top<PopupStore>())
        PressBack();
    ASSERT_TRUE(WaitFor<PopupBonusBingo>());
    EXPECT_TRUE(FindTapPlace(Game->Stage(), "Popup_BonusBingo/diamondStoreButton"));

    Server().Items.SetQuantity(UserId(), Diamonds, 3);  // spent on another device
    ASSERT_TRUE(TapOn(Buy) && WaitForTiles());
    EXPECT_EQ(Owned(Diamonds), 3);
    PressBack();
    Give({{Diamonds, 9}});
    EXPECT_TRUE(TapOn(Buy) && WaitForNextBall());
}

TEST_F(BonusBingosTest, FailureShowsAnErrorAndEndsTheMatch) {
    Begin(50);
    Network.Refuse(Purchase);
    Network.LoseResponse(Purchase);
    Network.Alter(Purchase, [](std::string& body) { body = R"({"Result":"SUCCESS"})"; });
    for (int failure = 0; failure < 3; ++failure) {
        ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitFor<PopupError>()) << failure;
        PressBack();
        ASSERT_TRUE(WaitFor<PopupGameplayFinish>() && TapOn("Popup_PostGameplay/ButtonClose") &&
                    ComeToRest());
        EXPECT_EQ(Owned(Diamonds), Stored(Diamonds)) << failure;
        ASSERT_TRUE(BeginMatch(2));
    }
}

TEST_F(BonusBingosTest, RefundsOnlyBingosThatNeverArrived) {
    Begin(100);
    for (const auto lose : {&NetworkTest::LoseRequest, &NetworkTest::LoseResponse}) {
        ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitForNextBall());
        const std::int64_t left = Stored(Diamonds);
        (Network.*lose)(Purchase);
        ASSERT_TRUE(RunOut() && TapOn(Buy) && WaitFor<PopupError>());
        EXPECT_EQ(Stored(Diamonds), left);
        EXPECT_EQ(Stored(Treats), 10);
        PressBack();
        ASSERT_TRUE(WaitFor<PopupGameplayFinish>() && TapOn("Popup_PostGameplay/ButtonClose") &&
                    ComeToRest() && BeginMatch(2));
    }
}

TEST_F(BonusBingosTest, LimitsAdvertsByDayAndMatch) {
    Start();
    BonusBingoWatchAdThrottle throttle{*BingoService::Metric, 3, 2};
    throttle.AvailabilityReport(2, 100, 1);
    EXPECT_FALSE(throttle.AvailabilityRequest(100, 1));
    EXPECT_TRUE(throttle.AvailabilityRequest(100, 2));
    throttle.AvailabilityReport(1, 100, 2);
    EXPECT_FALSE(throttle.AvailabilityRequest(100, 3));
    EXPECT_TRUE(throttle.AvailabilityRequest(101, 3));
}

}  // namespace bingo
