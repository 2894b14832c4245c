#include "app/InternetReachabilityTest.h"

#include <gmock/gmock.h>

#include "platform/scene/SceneTest.h"

namespace bingo {

using InternetReachability = SceneTest;

TEST_F(InternetReachability, AnswersOnceAndGoes) {
    std::vector<bool> answers;
    const auto onAnswer = [&](bool isReachable) { answers.push_back(isReachable); };
    InternetReachabilityTest::Test(Stage.Root, onAnswer);
    Stage.OnPaused.Raise(true);
    Stage.Step();
    EXPECT_TRUE(answers.empty());
    Stage.OnPaused.Raise(false);
    for (int i = 0; i < 5; ++i)
        Stage.Step();
    InternetReachabilityTest::Test(Stage.Root, onAnswer, "192.0.2.1");  // belongs to nobody
    for (int i = 0; i < 100; ++i)
        Stage.Step();
    EXPECT_THAT(answers, testing::ElementsAre(true, false));
    EXPECT_TRUE(Stage.Root.Children().empty());
}

}  // namespace bingo
