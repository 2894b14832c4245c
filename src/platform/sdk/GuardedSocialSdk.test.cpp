#include "platform/sdk/GuardedSocialSdk.h"

#include <gtest/gtest.h>

#include "platform/sdk/SocialSdkTest.h"

namespace bingo {

TEST(GuardedSocialSdkTest, CallsOnceAndDestroysTheCallback) {
    SocialSdkTest sdk;
    const auto waitingPopup = std::make_shared<int>(0);
    GuardedSocialSdk(sdk).GetGraph("/me", [waitingPopup](const SocialResult&) { ++*waitingPopup; });

    const SocialSdkTest::Call kept = sdk.Pending.at(0);
    kept.Reply({});
    kept.Reply({});
    EXPECT_EQ(*waitingPopup, 1);
    EXPECT_EQ(waitingPopup.use_count(), 1);
}

}  // namespace bingo
