#include "flows/BingoFlowLogin.h"

#include <gmock/gmock.h>

#include "app/settings/BingoPreferences.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/BingoSceneMapStory.h"
#include "map/LevelController.h"
#include "online/records/HealthCheck.h"
#include "player/AccountTest.h"
#include "player/CharacterTeam.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "ui/Navigation.h"
#include "ui/StandardPopups.h"

namespace bingo {

using testing::IsEmpty;

class LoginTest : public GameTest {
  protected:
    void LaunchNew(int birthYear = 1984) {
        Launch();
        BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, birthYear);
    }
    void RespondWith(const std::string& path, const std::string& result) {
        Network.Alter(path, [=](std::string& body) { body = R"({"result":")" + result + R"("})"; });
    }
    // Expects an error with this text, closes it, and waits for the login buttons.
    Result CloseError(std::string_view text) {
        Result result = WaitFor<PopupError>();
        if (result && (result = Shows(text)) && (result = TapOn("Popup_Error/ButtonOk")))
            return PlayUntil([&] { return CanTap("ButtonLoginGuest"); });
        return result;
    }
    bool CanTap(const std::string& button) { return FindTapPlace(Game->Stage(), button).has_value(); }
};

TEST_F(LoginTest, KeepsTheStoredAccountAfterFailures) {
    Start({.Progress = 1});
    const std::int64_t userId = UserId();
    Network.Refuse("/login");
    Network.LoseRequest("/login");
    Network.LoseResponse("/login");
    Network.Delay("/login", 4);
    Network.Alter("/login", [](std::string& body) { body = "<p>"; });
    Network.Alter<LoginUserRequest>([](LoginResponse& response) { response.discovery = nullptr; });
    RespondWith("/login", "Failure_Mysterious");
    Settings.Config["client.CallTimeoutSeconds"] = "3";

    Launch();
    for (const char* code :
         {"HttpServerInternalError", "HttpClientError", "HttpClientError", "HttpClientError",
          "HttpClientError", "HttpClientUnknownError", "Failure_Mysterious"}) {
        ASSERT_TRUE(CloseError(code));
        ASSERT_TRUE(TapOn("ButtonLoginGuest"));
    }
    ASSERT_TRUE(WaitForMap());
    EXPECT_EQ(BingoService::User->GetZeltaUserId(), userId);
}

TEST_F(LoginTest, KeepsTheStoredAccountWithoutASalt) {
    Start();
    const std::int64_t userId = UserId();
    Network.Alter<HealthcheckRequest>([](HealthcheckResponse& response) { response.loginSalt = {}; }).Times =
        2;
    Launch();
    ASSERT_TRUE(CloseError("Failure_Invalid_Account_Secret"));
    ASSERT_TRUE(TapOn("ButtonLoginGuest"));  // fetches the salt again
    EXPECT_TRUE(WaitForMap());
    EXPECT_EQ(UserId(), userId);
}

TEST_F(LoginTest, RefusedNewAccountEndsInAnError) {
    Start();
    RespondWith("/login", "Failure_Invalid_Account_Secret");
    RespondWith("/users", "Failure_Invalid_Login");
    Launch();
    EXPECT_TRUE(CloseError("Failure_Invalid_Login"));
    EXPECT_EQ(Network.Count("/users"), 2);  // one of them at the first start
    EXPECT_EQ(UserId(), 0);
}

TEST_F(LoginTest, ReturnsToAnAccountRefusedByMistake) {
    Start({.Progress = 2});
    const std::int64_t own = UserId();
    std::int64_t other = 0;
    for (int day = 0; day < 2; ++day) {
        RespondWith("/login", "Failure_Invalid_Login");
        Launch();
        ASSERT_TRUE(WaitForMap());
        EXPECT_NE(UserId(), own);
        EXPECT_EQ(UserId(), other ? other : UserId()) << "the second refusal creates no new account";
        other = UserId();
    }
    Restart();
    EXPECT_EQ(UserId(), own);
    EXPECT_EQ(BingoService::User->GetProgress(), 2);
}

TEST_F(LoginTest, LogsInAsAnotherUserWithoutARestart) {
    Start({.Progress = 2});
    const std::int64_t first = UserId();
    BingoService::ClientManager->PassOverStoredAccount();
    Network.Delay("/bnstart", 2);
    BingoService::Navigation->LogIn(WrapperType::Undefined);
    PlayFor(1);
    EXPECT_FALSE(CanTap("Level3"));

    ASSERT_TRUE(WaitForMap());
    EXPECT_NE(UserId(), first);
    EXPECT_EQ(BingoService::User->GetZeltaUserId(), UserId());
    EXPECT_EQ(BingoService::SceneMapStory->Scene->FindNode(1)->GetState(), NodeState::Current);
    EXPECT_THAT(BingoService::CharacterTeam->GetSelected(), IsEmpty());
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(LoginTest, HidesTheSocialLoginFromChildren) {
    Network.Refuse("/users");
    LaunchNew(2020);
    WrapperTest::RegisterAt(*BingoService::LumoSocial);
    ASSERT_TRUE(CloseError("trouble connecting"));
    EXPECT_FALSE(CanTap("ButtonLoginFacebook"));
}

TEST_F(LoginTest, UnknownIdentityLeadsToANewAccount) {
    LaunchNew();
    WrapperTest& network = WrapperTest::RegisterAt(*BingoService::LumoSocial);
    network.IsWilling = false;
    ASSERT_TRUE(TapOn("ButtonLoginFacebook"));
    ASSERT_TRUE(CloseError("not connected"));

    network.IsWilling = true;
    Network.LoseRequest("/login");
    ASSERT_TRUE(TapOn("ButtonLoginFacebook"));
    ASSERT_TRUE(CloseError("trouble connecting"));

    RespondWith("/login", "Failure_Invalid_Login");
    Network.Refuse("/users/me/link");  // a failed link doesn't stop the login
    ASSERT_TRUE(TapOn("ButtonLoginFacebook"));
    EXPECT_TRUE(WaitForFirstBall());
    EXPECT_EQ(Network.LastRequest<LinkExternalIdentityRequest>().extIdentities.at(0).id, "42");
    EXPECT_EQ(network.LoginCount, 2);
}

TEST_F(LoginTest, KeepsSecretsOutOfReadableFiles) {
    Start();
    Network.Alter("/login", [](std::string& body) { body.pop_back(); });
    Launch();
    ASSERT_TRUE(CloseError("HttpClientError"));
    ASSERT_TRUE(TapOn("ButtonLoginGuest"));
    ASSERT_TRUE(WaitForMap());

    std::string readable = testing::PrintToString(Logged.Texts);
    using std::filesystem::perms;
    for (const auto& file : std::filesystem::recursive_directory_iterator(Data.Path()))
        if (file.is_regular_file() &&
            (file.status().permissions() & (perms::group_read | perms::others_read)) != perms::none)
            readable += *ReadFile(file.path());
    readable += *ReadFile(Data / "preferences");

    const LoginResponse login = Network.LastResponse<LoginUserRequest>();
    for (const Text& secret : {login.discovery->accountSecret, login.sessionToken,
                               Network.LastRequest<LoginUserRequest>().sha1SecretSalt})
        EXPECT_FALSE(readable.find(secret) != std::string::npos);
}

}  // namespace bingo
