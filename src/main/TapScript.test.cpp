#include "main/TapScript.h"

#include <gmock/gmock.h>

#include "match/display/MatchStage.h"
#include "online/MatchTuning.h"
#include "platform/SceneTest.h"

namespace bingo {

using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

class TapScriptTest : public SceneTest {};

TEST_F(TapScriptTest, PlaysAMatch) {
    MatchStage match(Stage);
    match.Begin({.CardNumber = 2, .CardSeed1 = 1, .CardSeed2 = 2, .GameSeed1 = 3, .GameSeed2 = 4},
                *ReadMatchTuning(MatchTuningFolder(), 1, 2));
    TapScript script("taps", "# a pause, then all at once\n30 tap bingoButton\n30 play\n");
    int daubsInTime = 0;
    for (int step = 0; step < 150 * Clock::StepsPerSecond && match.Game->CanPlayOn(); ++step) {
        script.Step(Stage);
        Stage.Step();
        daubsInTime += Time.FixedTime() < 30 && match.Game->BingoGameStatsHandler.ScoreTotal() > 0;
    }
    EXPECT_EQ(daubsInTime, 0);
    EXPECT_GT(match.Game->Cards[0].BingoCountTotal + match.Game->Cards[1].BingoCountTotal, 0);
}

TEST_F(TapScriptTest, TellsMistakes) {
    const auto read = [](const char* text) { return [text] { TapScript("taps.txt", text); }; };
    EXPECT_THAT(read("1 play\n2 jump"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 2")));
    EXPECT_THAT(read("1 tap"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 1")));
    EXPECT_THAT(read("2 play\n1 rest"), ThrowsMessage<std::runtime_error>(HasSubstr("taps.txt, line 2")));
}

}  // namespace bingo
