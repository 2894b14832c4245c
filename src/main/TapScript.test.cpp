#include "main/TapScript.h"

#include <gmock/gmock.h>

#include "main/GameTest.h"
#include "match/BingoGame.h"
#include "online/records/HealthCheck.h"
#include "platform/drawing/Window.h"

namespace bingo {

using testing::AllOf;
using testing::HasSubstr;
using testing::ThrowsMessage;

static Trial TakeTrial(const char* name, const char* value) {
    ScreenOptions options{.Others = {name, value}};
    return Trial::Take(options);
}

using TapScriptTest = GameTest;

TEST_F(TapScriptTest, PlaysAMatchWithItsPowerPlays) {
    Launch(TakeTrial("--match", "2,4,5"));
    ASSERT_TRUE(
        Play("# a wrong daub, a pause, then all at once\n"
             "4 press BingoCard_2/BingoSquare_00\n4.5 press BingoCard_2/BingoSquare_01\n5 release\n29 rest"));
    const BingoGame& game = *BingoService::Game;
    EXPECT_EQ(game.Cards[1].DaubedBitmask, 1 << 1 | 1 << 12);
    const std::int64_t treats = BingoService::Inventory->GetQuantity(BnItemDefId::TREATS);

    ASSERT_TRUE(Play("30 fire\n110 rest"));
    EXPECT_LT(BingoService::Inventory->GetQuantity(BnItemDefId::TREATS), treats);
    EXPECT_GT(game.ObjectivesManager.BingosRecorded, 0);
}

TEST_F(TapScriptTest, WaitsForWhatItTaps) {
    Launch({.Progress = 0});
    EXPECT_TRUE(Play("wait Level1\ntap Level1\nwait \"Level 1\"\nwait ButtonClose\nback\nwait Level1\nend"));
    EXPECT_TRUE(Game->Stage().HasQuit());
}

TEST_F(TapScriptTest, ReportsTheFailedLineAndTheScreen) {
    Start();
    const auto failure = [&](const char* text, const char* error = nullptr) {
        TapScript script("taps", text);
        script.TimeoutSeconds = 1;
        if (error)
            LogError(error);
        for (; !script.IsOver(); Step())
            script.Step(Game->Stage());
        return script.Failure();
    };
    EXPECT_THAT(failure("wait Level1\nwait Nothing"),
                AllOf(HasSubstr("taps, line 2, wait Nothing"), HasSubstr(" Level1"), HasSubstr("\"240\"")));
    EXPECT_THAT(failure("wait \"Nothing\""), HasSubstr("it never came"));
    EXPECT_THAT(failure("type joe"), HasSubstr("no input is selected"));
    EXPECT_THAT(failure("tap 9000,0"), HasSubstr("a tap doesn't reach 9000,0"));
    EXPECT_THAT(failure("wait 2", "Out of biscuits"), HasSubstr("Out of biscuits"));
    EXPECT_THAT(failure("tap Level1\nwait 1\ntap Level1"),
                AllOf(HasSubstr("line 3"), HasSubstr("screens: PopupPreGameplay")));

    TapScript unfinished("taps", "wait 1");
    unfinished.Finish(Game->Stage());
    EXPECT_THAT(unfinished.Failure(), HasSubstr("the game has ended"));
}

TEST_F(TapScriptTest, RejectsInvalidTrialOptions) {
    const std::pair<const char*, const char*> mistakes[] = {
        {"--match", "1,2"},     {"--match", "1,2,3x"},          {"--match", "1,2,-1"},
        {"--match", "1,5,7"},   {"--progress", "-1"},           {"--seed", "many"},
        {"--date", "today"},    {"--date", "2027-13-01T12:00"}, {"--notification", "shop"},
        {"--network", "login"}, {"--tutorials", "yes"},         {"--open", "shop"}};
    for (const auto& [name, value] : mistakes)
        EXPECT_THAT([&] { TakeTrial(name, value); }, ThrowsMessage<std::runtime_error>(HasSubstr(value)));

    Launch(TakeTrial("--match", "999,2,7"));
    EXPECT_THAT(Play("wait 5").message(), HasSubstr("no match in room 999"));
}

TEST_F(TapScriptTest, TheServerUsesTheTrialDate) {
    Trial trial = TakeTrial("--date", "2031-03-04T05:06");
    trial.Progress = 2;
    Launch(trial);
    ASSERT_TRUE(Play("wait Level3\ntap Level3\nwait \"Level 3\""));
    const Date serverTime = Network.LastResponse<HealthcheckRequest>().serverTime;
    EXPECT_LT(std::chrono::abs(serverTime - *FromText<Date>("2031-03-04T05:06:00")), std::chrono::seconds(1));
}

TEST_F(TapScriptTest, ReportsTheLineOfAMistake) {
    const auto read = [](const char* text) { return [text] { TapScript("taps.txt", text); }; };
    EXPECT_THAT(read("1 play\n2 jump"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 2")));
    EXPECT_THAT(read("1 tap"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 1")));
    EXPECT_THAT(read("2 play\n1 rest"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 2")));
}

}  // namespace bingo
