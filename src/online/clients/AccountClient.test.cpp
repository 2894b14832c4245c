#include "online/clients/AccountClient.h"

#include <gmock/gmock.h>

#include "online/request/RequestTest.h"

namespace bingo {

using testing::HasSubstr;

class AccountClientTest : public RequestTest {
  protected:
    void LogIn() {
        Client.CreateUser({}, {}, false).Execute();
        Respond(R"({"result":"Success","sessionToken":"token","relativeSessionTokenExpiry":"01:00:00",
                   "user":{"id":"7","secretSalt":"c"},"discovery":{"accountSecret":"ab"}})");
    }

    AccountClient Client{Factory};
};

TEST_F(AccountClientTest, ProvesTheSecretWithoutSendingIt) {
    Client.UpdateUserSalt("7", "c");
    EXPECT_THROW(Client.Login("8", "ab", {}), std::logic_error);
    Client.Login("7", "ab", {}).Execute();

    const auto sent = FromJson<LoginUserRequest>(Sent().Body);
    EXPECT_EQ(sent.userId, "7");
    EXPECT_EQ(sent.sha1SecretSalt, "qZk+NkcGgWq6PiVxeFDCbJzQ2J0=");  // of "abc"
    EXPECT_TRUE(sent.accountSecret.IsAbsent());
}

TEST_F(AccountClientTest, LogoutKeepsTheSaltAndAuthenticator) {
    LogIn();
    EXPECT_EQ(Client.AccountSecret(), "ab");
    Client.Logout().Execute();
    EXPECT_EQ(GetHeader(Sent().Headers, Headers::XSessionToken), "token");
    Respond("");

    EXPECT_FALSE(Client.LoginResponse());
    EXPECT_TRUE(Client.AccountSecret().IsAbsent());
    EXPECT_EQ(Client.NextUserId(), "7");
    EXPECT_EQ(Client.NextSalt(), "c");
    EXPECT_EQ(Factory.Authenticator->UserId, "7");
}

TEST_F(AccountClientTest, IncompleteLoginsChangeNothing) {
    LogIn();
    const auto session = Factory.Authenticator;
    void (*const faults[])(LoginResponse&) = {
        [](LoginResponse& response) { response.result = "Failure_Invalid_Login"; },
        [](LoginResponse& response) { response.user = nullptr; },
        [](LoginResponse& response) { response.user->id = ""; },
        [](LoginResponse& response) { response.sessionToken = {}; },
        [](LoginResponse& response) { response.relativeSessionTokenExpiry = "soon"; },
        [](LoginResponse& response) { response.discovery = nullptr; },
        [](LoginResponse& response) { response.discovery->accountSecret = {}; }};
    for (const auto spoil : faults) {
        auto response = FromJson<LoginResponse>(ToJson(*Client.LoginResponse()));
        response.user->id = "8";
        spoil(response);
        Client.LoginByEmail("joe@example.com", "password", {}).Execute();
        Respond(ToJson(response));
        EXPECT_EQ(Client.LoginResponse()->user->id, "7") << ToJson(response);
        EXPECT_EQ(Factory.Authenticator, session);
    }
}

TEST_F(AccountClientTest, ExternalLoginSendsTheDevice) {
    Factory.DeviceUniqueIdentifier = "device";
    Client.LoginWithExternalIdentityProvider("Facebook", "42", "t", false, {}).Execute();
    EXPECT_EQ(Sent().Url, "https://services.example/login?createAccountIfNotExists=False");
    EXPECT_EQ(GetHeader(Sent().Headers, Headers::XHttpDeviceUniqueIdentifier), "device");
    EXPECT_THAT(Sent().Body, HasSubstr(R"("externalAuth":{"provider":"Facebook","id":"42","token":"t"})"));
}

TEST_F(AccountClientTest, ResponsesUpdateTheUser) {
    LogIn();
    Client.LinkExternalIdentity({}, {}, false).Execute();
    Respond(R"({"user":{"id":"7","facebookUserId":"42"}})");
    Client.UpdateMe({.displayName = "Joe"}).Execute();
    Respond("{}");
    ASSERT_EQ(Client.ExternalIdentities().size(), 1);
    EXPECT_EQ(Client.ExternalIdentities()[0].id, "42");

    Client.UnlinkExternalIdentity({}).Execute();
    Respond(R"({"user":{"id":"7"}})");
    EXPECT_TRUE(Client.ExternalIdentities().empty());
}

}  // namespace bingo
