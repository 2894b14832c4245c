#include <gtest/gtest.h>

#include "match/MatchTest.h"

namespace bingo {

TEST(BingoGame, Plays) {
    TestMatch match({.Seed = 7, .Cards = 2});
    match.PlayFor(60);
    EXPECT_EQ(match->BallHopper.BallSequence, 20);
}

}  // namespace bingo
