#include "main/TapScript.h"

#include <gmock/gmock.h>

#include "flows/BingoFlowTools.h"
#include "main/GameTest.h"
#include "main/MatchTrial.h"
#include "match/BingoGame.h"

namespace bingo {

using testing::AllOf;
using testing::HasSubstr;
using testing::ThrowsMessage;

static std::optional<MatchTrial> TakeTrial(const char* match) {
    ScreenOptions options{.Others = {"--match", match}};
    return MatchTrial::Take(options);
}

class TapScriptTest : public GameTest {
  protected:
    void Begin(const char* match) {
        Game = Open();
        Game->Main();
        BingoFlowTools::Start(*TakeTrial(match));
    }
    void PlayUntil(TapScript& script, double second) {
        for (; Time.FixedTime() < second; Game->Stage().Step()) {
            Web.Wait();
            script.Step(Game->Stage());
        }
    }
};

TEST_F(TapScriptTest, PlaysAMatchWithItsPowerPlays) {
    Begin("2,4,5");
    TapScript script("taps",
                     "# a wrong daub, a pause, then all at once\n"
                     "4 press BingoCard_2/BingoSquare_00\n4.5 press BingoCard_2/BingoSquare_01\n5 release\n"
                     "30 fire\n");
    PlayUntil(script, 29);
    const BingoGame& game = *BingoService::Game;
    EXPECT_EQ(game.Cards[1].DaubedBitmask, 1 << 1 | 1 << 12);
    const std::int64_t treats = BingoService::Inventory->GetQuantity(BnItemDefId::TREATS);

    PlayUntil(script, 110);
    EXPECT_LT(BingoService::Inventory->GetQuantity(BnItemDefId::TREATS), treats);
    EXPECT_GT(game.ObjectivesManager.BingosRecorded, 0);
}

TEST_F(TapScriptTest, WaitsForWhatItTaps) {
    Game = Open();
    Game->Main();
    TapScript script("taps", "wait CardSelectButton_2\nback\nwait Play\ntap fr-CA\nwait \"Jouer\"\nend");
    for (; !script.IsOver(); Game->Stage().Step()) {
        Web.Wait();
        script.Step(Game->Stage());
    }
    EXPECT_EQ(script.Failure(), "");
    EXPECT_TRUE(Game->Stage().HasQuit());
}

TEST_F(TapScriptTest, FailsWithItsLineAndALook) {
    Start();
    const auto failure = [&](const char* text, const char* error = nullptr) {
        TapScript script("taps", text);
        script.PatienceSeconds = 1;
        if (error)
            LogError(error);
        PlayUntil(script, Time.FixedTime() + 3);
        return script.Failure();
    };
    EXPECT_THAT(failure("wait Play\nwait Nothing"),
                AllOf(HasSubstr("taps, line 2, wait Nothing"), HasSubstr(" Play"), HasSubstr("\"English\"")));
    EXPECT_THAT(failure("wait \"Nothing\""), HasSubstr("it never came"));
    EXPECT_THAT(failure("type joe"), HasSubstr("no input is selected"));
    EXPECT_THAT(failure("wait 2", "Out of biscuits"), HasSubstr("Out of biscuits"));
    EXPECT_THAT(failure("tap Play\nwait 1\ntap Play"),
                AllOf(HasSubstr("line 3"), HasSubstr("screens: PopupPreGameplay")));
}

TEST_F(TapScriptTest, TellsWhatIsNoMatch) {
    for (const char* const match : {"1,2", "1,2,3x", "1,2,-1", "1,5,7", "99,2,7"})
        EXPECT_THAT([&] { TakeTrial(match); }, ThrowsMessage<std::runtime_error>(HasSubstr(match)));
}

TEST_F(TapScriptTest, TellsMistakes) {
    const auto read = [](const char* text) { return [text] { TapScript("taps.txt", text); }; };
    EXPECT_THAT(read("1 play\n2 jump"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 2")));
    EXPECT_THAT(read("1 tap"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 1")));
    EXPECT_THAT(read("2 play\n1 rest"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 2")));
}

}  // namespace bingo
