#include "match/BingoRoomStatistics.h"

#include <gtest/gtest.h>

#include <sstream>

namespace bingo {

TEST(BingoRoomStatistics, CountsByBall) {
    BingoRoomStatistics statistics(3);
    std::ostringstream empty;
    statistics.Results(empty);
    EXPECT_EQ(empty.str(), "{\n}");

    statistics.Notify("score", 2, 200);
    statistics.Notify("run", 1, 1);
    statistics.Notify("score", 2, 200);
    EXPECT_THROW(statistics.Notify("run", 4, 1), std::out_of_range);
    std::ostringstream results;
    statistics.Results(results);
    EXPECT_EQ(results.str(), R"({
"run":[1,0,0]
,"run-sum":1
,"score":[0,400,0]
,"score-sum":400
})");

    statistics.Notify("run", 3, 3);
    EXPECT_EQ(statistics.GetDistribution("run").Normalize(), std::vector({0.25F, 0.0F, 0.75F}));
    EXPECT_EQ(statistics.GetDistribution("star-1").Normalize(), std::vector({0.0F, 0.0F, 0.0F}));
}

}  // namespace bingo
