#include "main/Hurry.h"

#include "main/GameTest.h"

namespace bingo {

class HurryTest : public GameTest {
  protected:
    HurryTest() { Settings.Config["Timing_Login_Play"] = "0"; }

    // Returns how many seconds the start takes if /bnstart responds late.
    double MeasureStart(bool isHurried, double delaySeconds = 0) {
        const double begin = Time.FixedTime();
        Network.Log.clear();
        Network.Delay("/bnstart", delaySeconds);
        Launch({.Progress = 3});
        std::optional<double> due;
        const auto areCallsDone = [&](double) {
            if (!due && Network.Count("/bnstart") > 0)
                due = Time.FixedTime() + delaySeconds;
            return !due || Time.FixedTime() > *due;
        };
        EXPECT_TRUE(PlayUntil([&] {
            if (isHurried)
                HurryStart(Game->Stage(), areCallsDone);
            return IsMapInSight();
        }));
        return Time.FixedTime() - begin;
    }
};

TEST_F(HurryTest, SpeedsUpOnlyTheStart) {
    const double unhurried = MeasureStart(false);
    EXPECT_LT(MeasureStart(true), unhurried / 2);
    // After the start, HurryStart must not even ask whether requests are done.
    HurryStart(Game->Stage(), [](double) {
        ADD_FAILURE();
        return false;
    });
}

TEST_F(HurryTest, SlowRequestsKeepTheirTimeout) {
    EXPECT_GT(MeasureStart(true, 25), 25);
    EXPECT_EQ(Network.Count("/bnstart"), 1);
}

TEST_F(HurryTest, EndsAtTheFirstQuestion) {
    Launch();
    ASSERT_TRUE(IsStarting());
    ASSERT_TRUE(Play("wait Digit_0"));
    EXPECT_FALSE(IsStarting());
}

}  // namespace bingo
