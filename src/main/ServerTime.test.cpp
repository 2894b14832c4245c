// The game on a device whose clock is wrong, while that of the server is right.
#include "gameevent/ServiceGameEvent.h"
#include "main/GameTest.h"
#include "rewards/challenge/ChallengeManager.h"

namespace bingo {

using namespace std::chrono_literals;

class DeviceAheadTest : public GameTest, public testing::WithParamInterface<TimeSpan> {
  protected:
    DeviceAheadTest() {
        Device = &Time;
        ServerTime = &TimeElsewhere.emplace(Clock::Pace::RealTime, [] { return Device->UtcNow() - Ahead; });
        Time.SetUtcNow(Time.UtcNow() + GetParam());
        Ahead = GetParam();
        Settings.Config["EnableAds"] = "0";
        Settings.Config["Offers_MinProgress"] = "0";
    }

    static inline const Clock* Device;
    static inline TimeSpan Ahead;
    std::optional<Clock> TimeElsewhere;
};

TEST_P(DeviceAheadTest, CountdownsAndSalesFollowTheServer) {
    Start({.Progress = 15});
    const GameEventPtr event = BingoService::GameEvent->CurrentActiveEvent();
    ASSERT_TRUE(event);
    EXPECT_EQ(event->EventProperties->Name, "Race");
    EXPECT_TRUE(Shows("05:59:"));
    EXPECT_TRUE(Shows("23:59:")) << "the offer's button";

    const ChallengeManager& challenge = *BingoService::ChallengeManager;
    EXPECT_EQ(challenge.State(), DailyChallengeState::INCOMPLETE);
    EXPECT_EQ(std::chrono::ceil<std::chrono::hours>(challenge.GetTimeRemaining()), 12h);

    ASSERT_TRUE(Play("wait \"Collect\"\nwait buttonCollectReward\ntap buttonCollectReward\nwait \"03:59:\""));
    SkipTime(4h);
    EXPECT_TRUE(Play("wait \"Collect\""));

    SkipTime(44h);  // to Friday noon; the sale begins on Saturday
    PlayFor(2);
    EXPECT_FALSE(Shows("Sale"));
    SkipTime(24h);
    PlayFor(2);
    EXPECT_TRUE(Shows("Sale"));
}

INSTANTIATE_TEST_SUITE_P(, DeviceAheadTest, testing::Values(2h, 24h, -3h));

}  // namespace bingo
