#include "player/LumoSocial.h"

#include "player/AccountTest.h"

namespace bingo {

TEST(LumoSocial, ForwardsToTheFirstWrapperOfAType) {
    LumoSocial social;
    const WrapperTest& first = WrapperTest::RegisterAt(social);
    social.RegisterWrapper(std::make_unique<WrapperTest>());

    std::vector<std::pair<WrapperType, bool>> results;
    const auto note = [&](WrapperType type, bool isSuccess, auto...) {
        results.emplace_back(type, isSuccess);
    };
    social.Login(WrapperType::Facebook, note);
    social.Init(WrapperType::Facebook);  // without a callback
    social.Login(WrapperType::Facebook, note);
    social.RetrieveInvitableFriends(WrapperType::GameCenter, 5, note);

    EXPECT_EQ(results, (decltype(results){{WrapperType::Facebook, false},
                                          {WrapperType::Facebook, true},
                                          {WrapperType::GameCenter, false}}));
    EXPECT_EQ(first.LoginCount, 2);
    EXPECT_TRUE(social.IsLoggedIn(WrapperType::Facebook));
    EXPECT_FALSE(social.IsLoggedIn(WrapperType::GameCenter));
    EXPECT_FALSE(social.GetAuthData(WrapperType::GameCenter));
}

TEST(LumoSocial, ProviderNamesAreCaseSensitive) {
    using namespace LumoSocialWrapperExtensions;
    EXPECT_EQ(GetWrapperType("Email"), WrapperType::QuillmereSocial);
    EXPECT_EQ(GetWrapperType("facebook"), WrapperType::Undefined);
    EXPECT_STREQ(GetExternalIdentityProvider(WrapperType::Undefined), "Error");
}

}  // namespace bingo
