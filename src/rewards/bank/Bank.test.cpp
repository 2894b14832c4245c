#include "main/Look.h"
#include "map/PopupPostGameplay.h"
#include "rewards/bank/PopupBankedReward.h"
#include "store/offers/OfferPopups.h"
#include "store/purchase/PurchaseTest.h"
#include "ui/PopupSystem.h"
#include "ui/StandardPopups.h"

namespace bingo {

class BankTest : public PurchaseTest {
  protected:
    static constexpr auto Claim = "/bnBankedRewardClaim";
    static constexpr std::int64_t Token = BnItemDefId::TokenBankedReward;

    BankTest() {
        Settings.Config.erase("BankedReward_Enabled");
        Start({.Progress = 2, .Items = {{Diamonds, 1000}}});
    }

    // Plays a match on two cards without winning it. Returns whether the bank is then shown on the map.
    bool ShowsBankAfterMatch() {
        EXPECT_TRUE(PlayMatch(2, 0) && WaitFor<PopupPostGameplay>());
        Top<Popup>()->OnBack();
        EXPECT_TRUE(WaitForMap());
        _before = Stored(Diamonds);
        return WaitFor<PopupBankedReward>(3);
    }
    void OpenAlmostFullBank() {
        Server().Db.Run("REPLACE INTO banks VALUES (?, 290)", UserId());
        ASSERT_TRUE(ShowsBankAfterMatch());
    }
    void ExpectPaidOnce() {
        EXPECT_EQ(Stored(Diamonds), _before + 300);
        EXPECT_EQ(Owned(Diamonds), _before + 300);
        EXPECT_EQ(Stored(Token), 0);
        EXPECT_EQ(Journal().size(), 1u);
    }

  private:
    std::int64_t _before = 0;  // the diamonds after the last match
};

TEST_F(BankTest, ShownOncePerLoginWhenHalfFull) {
    Server().Db.Run("REPLACE INTO banks VALUES (?, 120)", UserId());
    EXPECT_FALSE(ShowsBankAfterMatch());
    EXPECT_FALSE(ShowsBankAfterMatch());
    ASSERT_TRUE(ShowsBankAfterMatch());
    PlayFor(1.5);
    EXPECT_TRUE(Shows("150") && Shows("+10") && Shows("Full at 300") && Shows("Open for $0.99"));
    ASSERT_TRUE(ComeToRest());
    EXPECT_FALSE(ShowsBankAfterMatch());
    Restart();
    EXPECT_TRUE(ShowsBankAfterMatch());
}

TEST_F(BankTest, YieldsToAnotherOffer) {
    Settings.Config["Offers_LowFundsMinProgress"] = "2";
    Server().Db.Run("REPLACE INTO banks VALUES (?, 290)", UserId());
    Give({{Diamonds, 6}});
    EXPECT_FALSE(ShowsBankAfterMatch());
    EXPECT_TRUE(Top<PopupOfferLowFunds>());
    ASSERT_TRUE(ComeToRest());
    Give({{Diamonds, 1000}});
    EXPECT_TRUE(ShowsBankAfterMatch());
}

TEST_F(BankTest, FreeSpinDoesNotDelayTheLowFundsOffer) {
    Settings.Config["Offers_LowFundsMinProgress"] = "2";
    Settings.Config["Popups_PostGameplayMax"] = "1";
    Give({{Diamonds, 6}, {BnItemDefId::AccessWheel, 1}, {BnItemDefId::SPIN, 1}});
    EXPECT_FALSE(ShowsBankAfterMatch());
    EXPECT_TRUE(PlayUntil(
        [] {
            if (!Top<PopupOfferLowFunds>())
                BackOut();
            return Top<PopupOfferLowFunds>() != nullptr;
        },
        20));
}

TEST_F(BankTest, ABoughtTokenOpensTheBank) {
    OpenAlmostFullBank();
    Settings.Config["standin.Payment"] = "cancel";
    ASSERT_TRUE(TapOn("ButtonPurchase") && PlayUntil([] { return Purchasing().TransactionInProgress(); }) &&
                FinishPurchase());
    EXPECT_EQ(Network.Count(Claim), 0);

    Settings.Config["standin.Payment"] = "pay";
    ASSERT_TRUE(TapOn("ButtonPurchase") && Play("wait \"All yours!\"\nwait 1.5"));
    EXPECT_TRUE(Shows("300") && Shows("over with 60"));
    ASSERT_TRUE(TapOn("Popup_BankedReward/ButtonOk") && ComeToRest());
    ExpectPaidOnce();
}

TEST_F(BankTest, DoubleTapsBuyAndClaimOnce) {
    const auto tapTwice = [this] {
        ASSERT_TRUE(PlayUntil([this] { return FindTapPlace(Game->Stage(), "ButtonPurchase").has_value(); }));
        const Vector2 button = *FindTapPlace(Game->Stage(), "ButtonPurchase");
        Tap(Game->Stage(), button);
        Tap(Game->Stage(), button);
    };
    Settings.Config.erase("standin.Payment");
    OpenAlmostFullBank();
    Network.Delay("*", 1).Times = NetworkTest::Always;
    tapTwice();
    ASSERT_TRUE(TapOn("StandInDialog/Cancel") && FinishPurchase());
    PlayFor(2);
    EXPECT_FALSE(FindTapPlace(Game->Stage(), "StandInDialog/Cancel"));

    Network.Mend();
    Network.Refuse(Claim);
    ASSERT_TRUE(TapOn("ButtonPurchase") && TapOn("StandInDialog/Pay") && TapOn("Popup_Error/ButtonOk"));
    tapTwice();
    ASSERT_TRUE(Play("wait \"All yours!\"") && TapOn("Popup_BankedReward/ButtonOk") && ComeToRest());
    ExpectPaidOnce();
}

TEST_F(BankTest, DoesNotSellABankOpenedElsewhere) {
    OpenAlmostFullBank();
    Server().Items.SetQuantity(UserId(), Token, 1);
    Server().Ask(BnBankedRewardClaimRequest(), {UserId()});
    ASSERT_TRUE(TapOn("ButtonPurchase") && Play("wait \"60\"") && ComeToRest());
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    EXPECT_EQ(Journal().size(), 0u);
}

TEST_F(BankTest, SellsNothingIfTheSyncFails) {
    OpenAlmostFullBank();
    Network.LoseRequest("/bnBankedRewardSync").Times = 2;
    ASSERT_TRUE(TapOn("ButtonPurchase") && WaitFor<PopupError>());
    EXPECT_EQ(Journal().size(), 0u);
}

TEST_F(BankTest, SellsNoSecondTokenBeforeTheFirstArrives) {
    OpenAlmostFullBank();
    Network.LoseRequest(Verify).Times = NetworkTest::Always;
    ASSERT_TRUE(TapOn("ButtonPurchase") && WaitFor<PopupPurchaseFailure>());
    Restart();
    ASSERT_TRUE(ShowsBankAfterMatch());
    EXPECT_FALSE(FindTapPlace(Game->Stage(), "ButtonPurchase"));
    Network.Mend();
    for (int arrival = 0; arrival < 2; ++arrival) {
        Restart();
        ExpectPaidOnce();
    }
}

TEST_F(BankTest, FailedClaimIsRetriedOnTheNextArrival) {
    OpenAlmostFullBank();
    Network.Refuse(Claim);
    Network.Alter(Claim, [](std::string& body) { body = "{}"; });  // paid, but with an empty response
    ASSERT_TRUE(TapOn("ButtonPurchase") && Play("wait \"The jar is stuck\"") && ComeToRest());
    EXPECT_EQ(Stored(Token), 1);
    EXPECT_FALSE(BingoService::Popup->InteractionBlocker->IsBlocking());
    Restart();
    ExpectPaidOnce();
}

TEST_F(BankTest, LostClaimResponsePaysAndClosesTheJar) {
    OpenAlmostFullBank();
    Network.LoseResponse(Claim);
    ASSERT_TRUE(TapOn("ButtonPurchase") && WaitFor<PopupError>());
    PressBack();
    EXPECT_TRUE(PlayUntil([] { return BingoService::Screen->ScreenCount() == 0; }, 5));
    ExpectPaidOnce();
}

struct KillCase {
    const char* Path;
    bool ReachesServer;
};
class BankKillTest : public BankTest, public testing::WithParamInterface<KillCase> {};

TEST_P(BankKillTest, PaysOnceAfterAKill) {
    OpenAlmostFullBank();
    const auto [path, reachesServer] = GetParam();
    reachesServer ? Network.Delay(path, 20) : Network.LoseRequest(path);
    ASSERT_TRUE(TapOn("ButtonPurchase") && WaitForRequest(path));
    Restart();
    Restart();
    ExpectPaidOnce();
}
INSTANTIATE_TEST_SUITE_P(, BankKillTest,
                         testing::Values(KillCase{"/iap/verify", false}, KillCase{"/iap/verify", true},
                                         KillCase{"/bnBankedRewardClaim", false},
                                         KillCase{"/bnBankedRewardClaim", true}));

TEST_F(BankTest, DoesNothingIfDisabled) {
    Settings.Config["BankedReward_Enabled"] = "0";
    Start({.Items = {{Token, 1}}});
    Server().Db.Run("REPLACE INTO banks VALUES (?, 290)", UserId());
    EXPECT_FALSE(ShowsBankAfterMatch());
    EXPECT_EQ(Network.Count(Claim), 0);
}

}  // namespace bingo
