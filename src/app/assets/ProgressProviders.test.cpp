#include "app/assets/ProgressProviders.h"

#include <gtest/gtest.h>

#include "app/CallHelper.h"

namespace bingo {

TEST(CallStatusProgressProvider, FailedDownloadIsDoneToo) {
    CallStatusProgressProvider provider;
    EXPECT_EQ(provider.Progress(), 0);
    provider.CallStatusList = {std::make_shared<CallStatus>(CallStatus{.IsDone = true, .IsError = true}),
                               std::make_shared<CallStatus>(CallStatus{.ProgressDownload = 0.5f})};
    EXPECT_EQ(provider.Progress(), 0.75);
}

TEST(SmoothedProgressProvider, ClosesPartOfTheGapAtEachCall) {
    ManualProgressProvider target;
    SmoothedProgressProvider provider(target);
    provider.StrengthPositive = 0.5;
    provider.StrengthNegative = 1;
    target.ProgressCurrent = 1;
    EXPECT_EQ(provider.Progress(), 0.5);
    EXPECT_EQ(provider.Progress(), 0.75);
    target.ProgressCurrent = 0;
    EXPECT_EQ(provider.Progress(), 0);
}

TEST(LaggingProgressProvider, FinishesTogetherWithItsSource) {
    ManualProgressProvider ahead;
    LaggingProgressProvider provider(ahead);
    provider.Strength = 1.8;
    ahead.ProgressCurrent = 0.5;
    EXPECT_NEAR(provider.Progress(), 0.287, 0.001);
    ahead.ProgressCurrent = 1;
    EXPECT_EQ(provider.Progress(), 1);
}

}  // namespace bingo
