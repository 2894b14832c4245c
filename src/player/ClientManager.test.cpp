#include "player/ClientManager.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "player/AccountTest.h"
#include "player/User.h"

namespace bingo {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

class ClientManagerTest : public AccountTest {
  protected:
    static std::string Welcome(int id, std::string_view moreOfUser = "") {
        return fmt::format(
            R"({{"result":"Success","sessionToken":"token","relativeSessionTokenExpiry":"01:00",
            "user":{{"id":"{0}"{1}}},"discovery":{{"accountSecret":"secret-{0}"}}}})",
            id, moreOfUser);
    }
    void LogIn() {
        Accounts->Login([this](const LoginResponse& response) { Outcome = response.result; },
                        [this](ApplicationCode code) { Outcome = std::to_string(int(code)); });
    }
    void MakeAccount(std::string_view moreOfUser = "") {
        LogIn();
        Respond(Welcome(7, moreOfUser));
    }
    std::string Stored() const { return Accounts->StoredUserId() + " " + Accounts->StoredUserSecret(); }

    std::string Outcome;
};

TEST_F(ClientManagerTest, CreatesAnAccountOnceThenLogsIn) {
    LogIn();
    EXPECT_THAT(Sent().Url, EndsWith("/users"));
    Respond(Welcome(7));
    EXPECT_TRUE(Accounts->IsLoggedIn());

    Restart();
    CheckHealth();
    LogIn();
    const auto sent = FromJson<LoginUserRequest>(Sent().Body);
    EXPECT_EQ(sent.userId, "7");
    EXPECT_EQ(sent.sha1SecretSalt, ToProof("secret-7", "salt"));
}

// Being logged in to the social network isn't enough: the player has to link the account.
TEST_F(ClientManagerTest, SendsTheTokenOnlyAfterALinkRequest) {
    WrapperTest::RegisterAt(Social);
    Social.Init(WrapperType::Facebook);
    Social.Login(WrapperType::Facebook);
    const auto offered = [this] {
        Restart();
        CheckHealth();
        LogIn();
        const std::string identities = ToJson(FromJson<LoginUserRequest>(Sent().Body).authToLink);
        Respond(Welcome(7));
        return identities;
    };
    MakeAccount();
    EXPECT_EQ(offered(), "[]");

    const auto link = [this](const char* response) {
        Accounts->LinkAccount(WrapperType::Facebook, "42", "network-token", false, {}, {});
        Respond(response);
    };
    constexpr auto Token = R"([{"provider":"Facebook","id":"42","token":"network-token"}])";
    link("<p>");
    EXPECT_EQ(offered(), Token) << "the link may not have arrived";
    link(R"({"user":{"id":"7"}})");
    EXPECT_EQ(offered(), "[]") << "it stays linked to the other account";
    link(R"({"user":{"id":"7","facebookUserId":"42"}})");
    EXPECT_EQ(offered(), Token);

    Accounts->UnlinkAccount(WrapperType::Facebook, {}, {});
    Respond(R"({"user":{"id":"7"}})");
    EXPECT_FALSE(Social.IsLoggedIn(WrapperType::Facebook));
}

TEST_F(ClientManagerTest, NoAccountIsForgotten) {
    MakeAccount();
    Factory.ServiceName = "https://other.example";
    EXPECT_EQ(Stored(), " ");
    LogIn();
    Respond(Welcome(7));  // at another service, the same id is another account
    Factory.ServiceName = "";
    EXPECT_EQ(Stored(), "7 secret-7");

    EXPECT_TRUE(Accounts->PassOverStoredAccount());
    EXPECT_FALSE(Accounts->PassOverStoredAccount());
    LogIn();
    EXPECT_THAT(Sent().Url, EndsWith("/users"));
    Respond(Welcome(8));
    EXPECT_EQ(Stored(), "8 secret-8");
    Restart();
    EXPECT_EQ(Stored(), "7 secret-7");
    EXPECT_FALSE(Accounts->HasSalt()) << "it is the other one's";
    EXPECT_TRUE(Accounts->PassOverStoredAccount());
    EXPECT_EQ(Stored(), "8 secret-8");

    Accounts->SwitchAccountByEmail("joe@example.com", "password", {}, {});
    Respond(Welcome(7));
    EXPECT_EQ(Stored(), "7 secret-7") << "it is refused no longer";
}

TEST_F(ClientManagerTest, OnlyCompleteLoginsReplaceTheAccount) {
    MakeAccount();
    for (const auto [response, outcome] :
         {std::pair{R"({"result":"Failure_Invalid_Login"})", "Failure_Invalid_Login"},
          {R"({"result":"Success","user":{"id":"8"}})", "-101"},
          {"<p>", "-100"}}) {
        LogIn();
        Respond(response);
        EXPECT_EQ(Outcome, outcome);
        EXPECT_EQ(Stored(), "7 secret-7");
    }
    Accounts->SwitchAccountByEmail("joe@example.com", "password", {}, {});
    Respond(Welcome(8));
    EXPECT_EQ(Stored(), "8 secret-8");

    std::filesystem::remove(Folder / "preferences");
    Restart();
    EXPECT_EQ(Stored(), "8 secret-8");
}

TEST_F(ClientManagerTest, MovesSecretsOutOfThePreferences) {
    Preferences->Set("account.userid", "7");
    Preferences->Set("account.secret", "secret-7");
    {
        const LogTest logged;
        CredentialStore unwritable(Folder / "preferences" / "credentials");
        EXPECT_EQ(ClientManager(Social, Clients, *Preferences, unwritable).StoredUserSecret(), "secret-7");
    }
    Restart();
    EXPECT_EQ(Stored(), "7 secret-7");
    EXPECT_THAT(*ReadFile(Folder / "preferences"), Not(HasSubstr("secret")));

    Credentials->SetAll(
        // As an older version saved them.
        {{"account.secret", "secret-9"}, {"account.secretOwner", "9"}});
    Restart();
    EXPECT_EQ(Stored(), "9 secret-9");
    Restart();
    EXPECT_EQ(Stored(), "9 secret-9");
}

TEST_F(ClientManagerTest, ReportsLinkedIdentities) {
    const User user(*Accounts);
    EXPECT_FALSE(Accounts->IsLinkedWithWrapper());
    EXPECT_TRUE(user.GetFacebookUserId().IsAbsent());
    MakeAccount(R"(,"email":"joe@example.com")");
    EXPECT_TRUE(Accounts->IsLinkedWithWrapper());
    EXPECT_FALSE(Accounts->IsLinkedWithWrapper(WrapperType::Facebook));

    Accounts->LinkAccount(WrapperType::Facebook, "42", "t", true, {}, {});
    EXPECT_EQ(Sent().Body, R"({"allowMove":true,"displayName":null,)"
                           R"("extIdentities":[{"provider":"Facebook","id":"42","token":"t"}]})");
    Respond(R"({"user":{"id":"7","facebookUserId":"42"}})");
    EXPECT_EQ(Accounts->GetLinkedSocialId(WrapperType::Facebook), "42");
    EXPECT_EQ(user.GetFacebookUserId(), "42");

    Accounts->UnlinkAccount(WrapperType::Facebook, {}, {});
    EXPECT_EQ(Sent().Body, R"({"externalIdentities":[{"provider":"Facebook","id":null}]})");
}

TEST_F(ClientManagerTest, CollectsTheFriendsWhoPlay) {
    int responses = 0;
    const auto count = [&](const auto&) { ++responses; };
    Accounts->ReportFriends({}, count, count);
    for (int round = 0; round < 2; ++round) {
        Accounts->ReportFriends({LumoFriend{WrapperType::Facebook, "43"}}, count, count);
        EXPECT_EQ(Sent().Body, R"({"lookups":[{"provider":"Facebook","id":"43"}]})");
        Respond(R"({"externalIdentities":[{"provider":"Facebook","id":"43"}]})");
    }
    EXPECT_EQ(responses, 2);
    EXPECT_EQ(Accounts->FriendsList.size(), 2);
}

}  // namespace bingo
