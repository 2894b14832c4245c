#include "app/EventBus.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "app/Events.h"

namespace bingo {

class EventBusTest : public testing::Test {
  public:
    void ShowBall(const OnBallPulled& ball) { Log += std::to_string(ball.BallValue) + " "; }
    void ShowScore(const OnScoreChanged& change) {
        Log += "score " + std::to_string(change.ScoreTotal) + " ";
    }
    void Fail(const OnBallPulled&) { throw std::runtime_error("no display"); }

  protected:
    EventBus Bus;
    std::string Log;
};

TEST_F(EventBusTest, RecordsReachOnlyListenersOfTheirType) {
    Bus.Send(OnBallPulled{.BallValue = 1});
    Bus.AddListener<OnBallPulled>({this, &EventBusTest::ShowBall});
    Bus.AddListener<OnScoreChanged>({this, &EventBusTest::ShowScore});
    Bus.Send(OnBallPulled{.BallValue = 2});
    Bus.Send(OnScoreChanged{.ScoreTotal = 50});
    Bus.RemoveListener<OnBallPulled>({this, &EventBusTest::ShowBall});
    Bus.Send(OnBallPulled{.BallValue = 3});
    EXPECT_EQ(Log, "2 score 50 ");
}

TEST_F(EventBusTest, ListenerExceptionsReachTheSender) {
    Bus.AddListener<OnBallPulled>({this, &EventBusTest::ShowBall});
    Bus.AddListener<OnBallPulled>({this, &EventBusTest::Fail});
    Bus.AddListener<OnBallPulled>({this, &EventBusTest::ShowBall});
    EXPECT_THROW(Bus.Send(OnBallPulled{.BallValue = 4}), std::runtime_error);
    EXPECT_EQ(Log, "4 ");
}

}  // namespace bingo
