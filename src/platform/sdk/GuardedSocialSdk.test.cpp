#include "platform/sdk/GuardedSocialSdk.h"

#include <gtest/gtest.h>

#include "foundation/LogTest.h"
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

TEST(GuardedSocialSdkTest, ExceptionsCountAsFailures) {
    // A network whose login throws.
    struct BrokenSdk : SocialSdkTest {
        void LogIn(const std::vector<std::string>&, OnResult) override { throw std::runtime_error("no app"); }
    };
    const LogTest log;
    BrokenSdk sdk;
    std::string error;
    GuardedSocialSdk(sdk).LogIn({}, [&](const SocialResult& result) { error = result.Error; });
    EXPECT_EQ(error, "no app");
}

}  // namespace bingo
