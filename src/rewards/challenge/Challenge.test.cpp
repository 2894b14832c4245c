#include <gmock/gmock.h>

#include "app/BingoLocalization.h"
#include "app/RequirementEvent.h"
#include "collection/wheel/PopupCharacterWheel.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "match/BingoGame.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnStart.h"
#include "rewards/challenge/ChallengePopupController.h"
#include "rewards/challenge/PopupDailyChallenges.h"
#include "server/Services.h"
#include "ui/BingoPopup.h"
#include "ui/PopupSystem.h"

namespace bingo {

using namespace std::chrono_literals;
using enum DailyChallengeState;

class ChallengeTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;
    static constexpr auto Report = "/bnChallengeReport", Create = "/bnChallengeCreate";

    static ChallengeManager& Challenge() { return *BingoService::ChallengeManager; }
    ChallengePopupController& Tab() { return *Find("Challenge").Find<ChallengePopupController>(); }

    // Starts with the tab unlocked, and a challenge of the given requirements.
    void StartWith(List<BnRequirementDto> requirements) {
        Start({.Progress = 3, .Items = {{Diamonds, 100}, {BnItemDefId::AccessChallenges, 1}}});
        BnUserDto record = Server().Users.GetRecord(UserId());
        record.challengeProgress->Requirements = std::move(requirements);
        Server().Users.SaveRecord(record);
        Challenge().Init(record.challengeProgress);
    }
    void StartComplete() {
        StartWith({{"Daub", "", 12}});
        Count("Daub", 15);
        ASSERT_TRUE(TapOn("ButtonChallenge"));
        PlayFor(0.5);
    }
    static void Count(const char* type, int quantity) {
        RequirementEvent::Send(*BingoService::EventBus, type, quantity);
    }
    static std::int64_t Counted(int index) { return Challenge().GetProgress().at(index).Quantity; }
    bool WinAndGoBack() { return PlayMatch(2, 1) && TapOn("Popup_PostGameplay/ButtonClose") && ComeToRest(); }
    Result WaitForState(DailyChallengeState state) {
        return PlayUntil([state] { return Challenge().State() == state; });
    }
};

TEST_F(ChallengeTest, ProgressSurvivesAKillAndPaysOnce) {
    StartWith({{"Daub", "", 5}, {"LevelCompletedSuccess", "", 2}});
    ASSERT_TRUE(WinAndGoBack() && BeginMatch(2));
    const std::int64_t before = Counted(0);
    for (int square = 0; square < 5; ++square)
        BingoService::Game->DaubingTool.Daub(BingoService::Game->Cards[0].Squares[square], true);
    Challenge().WaitForDisk();
    Restart();
    EXPECT_GE(Counted(0), before + 5);
    EXPECT_EQ(Counted(1), 1);
    EXPECT_EQ(Challenge().State(), INCOMPLETE);

    ASSERT_TRUE(WinAndGoBack());
    Challenge().WaitForDisk();
    Restart();
    EXPECT_TRUE(FindShownPlace(Game->Stage(), "ClaimBadge"));
    const std::int64_t diamonds = Owned(Diamonds);
    Network.Delay(Report, 2);
    ASSERT_TRUE(TapOn("ButtonChallenge") && TapOn("ClaimButtonObj") && TapOn("ClaimButtonObj"));
    ASSERT_TRUE(WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("won 15 diamonds"));
    EXPECT_EQ(Network.Count(Report), 1);
    EXPECT_EQ(Owned(Diamonds), diamonds + 15);
    Restart();
    EXPECT_EQ(Challenge().State(), CLAIMED);
}

TEST_F(ChallengeTest, PlayingCompletesEveryTask) {
    List<BnRequirementDto> tasks;
    for (const ChallengeTask& task : Server().Content->Tables.ChallengeTasks)
        tasks.push_back({task.Type, "", 1});
    StartWith(tasks);
    Give({{BnItemDefId::TREATS, 5}, {BnItemDefId::SPIN, 1}});
    ASSERT_TRUE(BeginMatch(1));
    ASSERT_TRUE(Play("fire\n until Popup_PostGameplay/ButtonClose ButtonContinue", 300));
    ASSERT_TRUE(TapOn("Popup_PostGameplay/ButtonClose") && ComeToRest());
    BtnOpenCharacterWheel().Open();
    EXPECT_TRUE(TapOn("SpinButton") && WaitForState(COMPLETE)) << ToJson(Challenge().GetProgress());

    SkipTime(24h);
    Restart();
    EXPECT_EQ(Counted(0) + Counted(1) + Counted(2), 0) << "in the next challenge";
}

TEST_F(ChallengeTest, IsReplacedAtMidnight) {
    StartWith({{"Daub", "", 12}, {"Score", "", 8000}});
    Count("Daub", 15);
    Count("Score", 2350);
    BingoService::EventBus->Send(OnDailyChallengeTransitionPopup());
    BingoService::EventBus->Send(OnDailyChallengeTransitionPopup());
    PlayFor(0.5);
    EXPECT_TRUE(Tab().IsShowing());
    EXPECT_TRUE(Shows("0 left") && Shows("Score 8,000 points") && Shows("5,650 left") && Shows("11:59:"));
    EXPECT_FALSE(FindTapPlace(Game->Stage(), "ClaimButtonObj"));

    SkipTime(12h);
    PlayFor(2);
    EXPECT_FALSE(Tab().IsShowing());
    EXPECT_EQ(Network.Count(Create), 1);
    EXPECT_EQ(Challenge().State(), INCOMPLETE);
    EXPECT_EQ(Counted(0) + Counted(1) + Counted(2), 0);
}

TEST_F(ChallengeTest, BackKeyFirstClosesTheSheet) {
    StartWith({{"Daub", "", 12}});
    ASSERT_TRUE(TapOn("ButtonChallenge"));
    PressBack();
    PlayFor(1);
    EXPECT_FALSE(Tab().IsShowing() || BackQuitCheck::IsAsking());
    PressBack();
    PlayFor(1);
    EXPECT_TRUE(BackQuitCheck::IsAsking());
}

TEST_F(ChallengeTest, AnotherAccountStartsAtZero) {
    Start();
    const BnRequirementDto asked = Challenge().GetTarget().at(0);
    Count(asked.Type.c_str(), 1);
    PlayFor(1);
    Kill();
    EraseServer();
    Start();
    ASSERT_EQ(Challenge().GetTarget().at(0).Type, asked.Type);
    EXPECT_EQ(Counted(0), 0);
}

TEST_F(ChallengeTest, RetriesARefreshWithGrowingPauses) {
    StartWith({{"Daub", "", 12}});
    Network.Refuse(Create).Times = 3;
    Network.Alter(Create, [](std::string& body) { body = "{}"; });  // the server has begun the next challenge
    Network.LoseRequest(Create).Times = NetworkTest::Always;
    SkipTime(12h);
    PlayFor(70);
    EXPECT_EQ(Challenge().State(), EXPIRED);
    EXPECT_THAT(Network.Count(Create), testing::AllOf(testing::Ge(5), testing::Le(7)));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);

    Network.Mend();
    EXPECT_TRUE(PlayUntil([] { return Challenge().State() == INCOMPLETE; }, 63));
}

TEST_F(ChallengeTest, LostClaimResponseNeverPaysTwice) {
    StartComplete();
    Network.Refuse(Report);
    Network.LoseResponse(Report);
    for (int failure = 0; failure < 2; ++failure) {
        ASSERT_TRUE(TapOn("ClaimButtonObj") && WaitFor<PopupError>() && ComeToRest());
        EXPECT_EQ(Challenge().State(), COMPLETE);
    }
    ASSERT_TRUE(TapOn("ClaimButtonObj") && WaitForState(CLAIMED));
    PlayFor(1);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(Owned(Diamonds), 115);
    EXPECT_EQ(Stored(Diamonds), 115);
}

TEST_F(ChallengeTest, PaidElsewhereCountsAsClaimed) {
    StartWith({{"Daub", "", 12}});
    Server().Ask(BnChallengeClaimRequest{.ChallengeProgress = {{{"Daub", 12}}}}, {UserId()});
    Give({});
    EXPECT_EQ(Challenge().State(), CLAIMED);
    EXPECT_EQ(Counted(0), 12);
}

TEST_F(ChallengeTest, LateClaimLeadsToTheNextChallenge) {
    StartComplete();
    SkipTime(12h);
    ASSERT_TRUE(TapOn("ClaimButtonObj") && WaitFor<PopupMessage>());
    EXPECT_TRUE(WaitForState(INCOMPLETE));
    EXPECT_EQ(Stored(Diamonds), 100);
}

TEST_F(ChallengeTest, LateCompletionLeadsToTheNextChallenge) {
    StartWith({{"LevelCompletedSuccess", "", 1}});
    ASSERT_TRUE(BeginMatch(2));
    SkipTime(12h);
    ASSERT_TRUE(EndMatch(1) && TapOn("Popup_PostGameplay/ButtonClose") && ComeToRest());
    EXPECT_TRUE(WaitForState(INCOMPLETE));
}

TEST_F(ChallengeTest, PopupClosesEvenIfTheClaimFails) {
    StartComplete();
    Network.Refuse(Report);
    for (const DailyChallengeState state : {COMPLETE, CLAIMED}) {
        const Popup& popup = BingoPopup::Show<PopupDailyChallenges>();
        ASSERT_TRUE(TapOn("Popup_DailyChallenges/ButtonClaim") && WaitFor<AnsweringPopup>());
        EXPECT_FALSE(popup.IsPushed());
        EXPECT_EQ(Challenge().State(), state);
        ASSERT_TRUE(ComeToRest());
        EXPECT_FALSE(BingoService::Popup->InteractionBlocker->IsBlocking());
    }
}

TEST_F(ChallengeTest, ToleratesBadFilesAndChallenges) {
    StartWith({{"Daub", "", 1}, {"Score", "", 1}, {"Bingo", "", 0}, {"StarsEarned", "", 1}});
    EXPECT_THAT(Logged.Texts, testing::Contains(testing::HasSubstr("only 3 can be shown")));
    Kill();
    WriteFile(Data / ChallengeManager::FileName, "{\"Key\":");
    Start();
    EXPECT_EQ(Challenge().State(), INCOMPLETE);

    Network.Alter<BnStartRequest>(
        [](BnStartResponse& response) { response.userData->challengeProgress = nullptr; });
    Restart();
    ASSERT_TRUE(TapOn("ButtonChallenge"));
    PlayFor(2);
    EXPECT_EQ(Challenge().State(), UNAVAILABLE);
    EXPECT_FALSE(std::filesystem::exists(Data / ChallengeManager::FileName));
}

TEST_F(ChallengeTest, TextsAndRewardMatchTheServer) {
    Start({.Progress = 3});
    EXPECT_FALSE(FindShownPlace(Game->Stage(), "ButtonChallenge"));
    for (const ChallengeTask& task : Server().Content->Tables.ChallengeTasks)
        for (const char* ending : {"", "_P"})
            EXPECT_TRUE(BingoService::Localization->Has("BN_RR_" + task.Type + ending)) << task.Type;
    const List<ItemTxParamDto> pay = Server().Content->GetLines(BnChallengeItemTx::Daily_Challenge_1);
    ASSERT_EQ(pay.size(), 1u);
    EXPECT_EQ(pay[0].in_ItemDef_id, Diamonds);
    EXPECT_EQ(pay[0].outChangeQuantity,
              BingoService::Config->QueryAsJson("Daily_Challenge_Reward_Quantity", 0));
}

}  // namespace bingo
