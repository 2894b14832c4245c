#include "platform/sdk/SocialStandIn.h"

#include <gtest/gtest.h>

#include "foundation/fields/Convert.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/scene/SceneTest.h"
#include "platform/sdk/StandIn.h"
#include "platform/system/CredentialStore.h"
#include "platform/system/WebTest.h"

namespace bingo {

// The network on a new device, with a server played by the test.
class SocialStandInTest : public SceneTest {
  protected:
    SocialStandInTest() {
        _network.Init([] {});
        PlayFor(0.1);
    }
    ~SocialStandInTest() override { Stage.Close(); }

    void Respond(long status, const std::string& body) {  // to the latest request
        _web.Exchanges.back().Respond(status, body);
        PlayFor(0.1);
    }
    void SitDown(const std::string& token) {  // in the dialog of a login that has begun
        PlayFor(0.1);
        Respond(200, ToJson(List<neighbours::Name>{{"1001", "Otter"}}));
        ASSERT_TRUE(Tap(*Stage.Find("StandInDialog")->FindDescendant("Otter")));
        PlayFor(0.1);
        Respond(200, ToJson(neighbours::Login{"1001", token, Time.UtcNow() + std::chrono::hours(1)}));
    }

    const ThrowAwayFolder _data;
    const StandInHost _host{Stage, _data.Path()};
    WebClientTest _web;
    CredentialStore _credentials;
    SocialStandIn _network{_host, _web, _credentials};
};

TEST_F(SocialStandInTest, OneDialogAnswersAllLogins) {
    int logins = 0;
    for (int i = 0; i < 2; ++i)
        _network.LogIn({}, [&](const SocialResult& result) { logins += result.Token.has_value(); });
    SitDown("first");
    EXPECT_EQ(logins, 2);
    EXPECT_EQ(_web.Exchanges.size(), 2u);  // for the seats and the login
}

TEST_F(SocialStandInTest, LateRefusalsKeepTheNewLogin) {
    const auto logIn = [this](const char* token) {
        _network.LogIn({}, [](const SocialResult&) {});
        SitDown(token);
    };
    const auto ask = [this] {
        _network.GetGraph("/me", [](const SocialResult&) {});
        PlayFor(0.1);
        return _web.Exchanges.back();
    };
    logIn("first");
    const WebClientTest::Exchange late = ask();
    logIn("second");
    late.Respond(401, "");
    PlayFor(0.1);
    EXPECT_TRUE(_network.IsLoggedIn());

    ask().Respond(401, "");
    PlayFor(0.1);
    EXPECT_FALSE(_network.IsLoggedIn());
}

}  // namespace bingo
