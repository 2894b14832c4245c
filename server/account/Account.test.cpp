#include <fmt/format.h>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "online/records/BnStart.h"
#include "online/records/HealthCheck.h"
#include "online/request/Authenticator.h"
#include "online/request/Headers.h"
#include "server/ServerTest.h"
#include "server/social/Neighbours.h"

namespace bingo {

using namespace std::chrono_literals;
using enum LinkIdentityResult;
using testing::HasSubstr;

class AccountTest : private ThrowAwayFolder, public ServerTest {
  protected:
    AccountTest() : ServerTest({.File = Path() / "server.db", .PasswordCost = 4}) {}
    using ThrowAwayFolder::Path;

    static ExternalAuthentication Mail(Text password, Text address = "otter@example.com") {
        return {"Email", address, password};
    }
    ExternalAuthentication Seat(const char* name) {
        const auto token = LogInAs(Server, name);
        return {"Facebook", token.UserId, token.TokenString};
    }
    LinkIdentityResult Link(const Caller& user, ExternalAuthentication claim, bool allowMove = false) {
        return Server.Ask(LinkExternalIdentityRequest{allowMove, {}, {claim}}, user).results.at(0).result;
    }
    LoginResponse LogInBy(ExternalAuthentication claim) {
        return Server.Ask(LoginUserRequest{.externalAuth = std::make_shared<ExternalAuthentication>(claim)});
    }
    LoginResponse LogInByMail(Text password, Text address = "Otter@example.com") {
        return Server.Ask(LoginUserRequest{.email = address, .password = password});
    }
    // Logs in with an identity to link. Returns the linked social id.
    Text StartWith(const Caller& user, ExternalAuthentication claim) {
        const ServerAccount account = Server.Users.Find(ToText(user.Id)).value();
        return Server
            .Ask(LoginUserRequest{.userId = ToText(user.Id),
                                  .sha1SecretSalt = ToProof(account.Secret, account.Salt),
                                  .authToLink = {claim}})
            .user->facebookUserId;
    }
    std::string ResetPassword() {
        Server.Ask(ResetPasswordRequest{"OTTER@example.com"});
        const std::string letter = ReadFile(ListFiles(Path() / "outbox").at(0)).value();
        const std::size_t start = letter.find("Password: ") + 10;
        return letter.substr(start, letter.find('\n', start) - start);
    }
};

TEST_F(AccountTest, LogsInWithTheProofOfItsSecret) {
    const LoginResponse made = Server.Ask(CreateUserRequest());
    EXPECT_TRUE(GetExternalIdentities(made.user).empty());
    const Text& secret = made.discovery->accountSecret;
    const Text salt = Server.Ask(HealthcheckRequest{.salt_userId = made.userId}).loginSalt;
    const std::string proof = ToProof(secret, salt);

    const std::tuple<Text, Text, const char*> refused[] = {
        {"1", proof, "Failure_Invalid_Login"},
        {{}, proof, "Failure_Invalid_Login"},
        {"0 OR id > '0'", proof, "Failure_Invalid_Login"},
        {ToText(Player.Id), proof, "Failure_Invalid_Account_Secret"},
        {made.userId, secret, "Failure_Invalid_Account_Secret"},
        {made.userId, {}, "Failure_Invalid_Account_Secret"}};
    for (const auto& [id, wrongProof, result] : refused)
        EXPECT_EQ(ToJson(Server.Ask(LoginUserRequest{.userId = id, .sha1SecretSalt = wrongProof})),
                  ToJson(LoginResponse{.result = result}));

    const LoginResponse again = Server.Ask(LoginUserRequest{.userId = made.userId, .sha1SecretSalt = proof});
    ASSERT_EQ(again.result, "Success");
    EXPECT_EQ(again.discovery->accountSecret, secret);
    EXPECT_EQ(ToJson(again.user), ToJson(made.user));

    // One device logs out, the other plays on.
    Server.Ask(LogoutUserRequest(), {again.user->zarnUserId, again.sessionToken});
    EXPECT_FALSE(Server.Users.FindSession(again.sessionToken));
    EXPECT_TRUE(Server.Users.FindSession(made.sessionToken));
}

TEST_F(AccountTest, OnlyItsOwnTokenProvesAnIdentity) {
    const ExternalAuthentication expired = Seat("Otter");
    Time.SetUtcNow(Time.UtcNow() + 1000 * 24h);
    const ExternalAuthentication otter = Seat("Otter");
    EXPECT_EQ(LogInBy(otter).result, "Failure_Invalid_Login");
    ASSERT_EQ(Link(Player, otter), SUCCESS);

    const Caller thief = NewPlayer();
    for (const ExternalAuthentication& claim : {expired,
                                                {"Facebook", otter.id, "forged"},
                                                {"Facebook", otter.id, Seat("Deer").token},
                                                {"Facebook", otter.id, {}},
                                                {"GameCenter", otter.id, otter.token}}) {
        EXPECT_EQ(LogInBy(claim).result, "Failure_Invalid_Facebook_Access_Token");
        EXPECT_EQ(Link(thief, claim, /*allowMove=*/true), AUTHENTICATION_FAILED);
        EXPECT_TRUE(StartWith(thief, claim).IsAbsent());
        EXPECT_TRUE(Server.Ask(CreateUserRequest{{}, {claim}, true}).user->facebookUserId.IsAbsent());
    }
    EXPECT_EQ(LogInBy(otter).userId, ToText(Player.Id));
}

TEST_F(AccountTest, SocialLoginsCreateAnAccountIfAsked) {
    const ExternalAuthentication otter = Seat("Otter");
    const LoginUserRequest login{.createAccountIfNotExists = true,
                                 .externalAuth = std::make_shared<ExternalAuthentication>(otter)};
    const Text made = Server.Ask(login).userId;
    EXPECT_FALSE(made.IsAbsent());
    EXPECT_EQ(Server.Ask(login).userId, made);
    EXPECT_EQ(LogInBy(otter).userId, made);
}

TEST_F(AccountTest, IdentitiesMoveOnlyIfAllowed) {
    for (const ExternalAuthentication& claim : {Seat("Otter"), Mail("secret#1")}) {
        const Caller other = NewPlayer();
        ASSERT_EQ(Link(Player, claim), SUCCESS);
        const auto refusal = Server.Ask(LinkExternalIdentityRequest{false, {}, {claim}}, other);
        EXPECT_EQ(refusal.results.at(0).result, ACCOUNT_ALREADY_IN_USE);
        EXPECT_THAT(ToJson(refusal), Not(HasSubstr(Server.Users.Find(ToText(Player.Id))->Salt)));
        EXPECT_EQ(Link(other, {claim.provider, claim.id, "guessed1"}, true), AUTHENTICATION_FAILED);
        EXPECT_EQ(LogInBy(claim).userId, ToText(Player.Id));

        EXPECT_EQ(Link(other, claim, true), SUCCESS);
        EXPECT_EQ(LogInBy(claim).userId, ToText(other.Id));
        EXPECT_TRUE(GetExternalIdentities(Ask(UpdateMeRequest()).user).empty());
    }
}

TEST_F(AccountTest, RefusesLongListsOfAddresses) {
    const auto create = [this](const List<ExternalAuthentication>& claims) {
        const std::string url = "http://127.0.0.1/users";
        const WebResponse response = Server.Respond(
            {.Url = url,
             .Method = "POST",
             .Body = ToJson(CreateUserRequest{.externalAuth = claims, .forceMove = true}),
             .Headers = {{Headers::XChecksum, TamperProofing("test-secret").CalculateSignature(url, "")}}});
        return response.Status == 200 ? FromJson<LoginResponse>(response.Body).userId : Text("refused");
    };
    create({Mail("secret#1")});
    EXPECT_EQ(create({Mail("secret#1")}), LogInByMail("secret#1").userId);

    List<ExternalAuthentication> many;
    for (int i = 0; i < 400; ++i)
        many.push_back(Mail(fmt::format("secret#{}", i), fmt::format("{}@example.com", i)));
    EXPECT_EQ(create(many), "refused");
}

TEST_F(AccountTest, LoginsLinkOnlyFreeIdentities) {
    const ExternalAuthentication otter = Seat("Otter");
    EXPECT_EQ(StartWith(Player, otter), otter.id);
    EXPECT_EQ(StartWith(Player, Seat("Deer")), otter.id);
    EXPECT_TRUE(StartWith(NewPlayer(), otter).IsAbsent());

    const UnlinkExternalIdentityRequest unlink{{{"Facebook", "any"}}};
    EXPECT_EQ(Ask(unlink).results.at(0).result, UnlinkIdentityResult::SUCCESS);
    EXPECT_EQ(Ask(unlink).results.at(0).result, UnlinkIdentityResult::SUCCESS_NOT_LINKED);
    EXPECT_TRUE(StartWith(Player, otter).IsAbsent());
    const ExternalAuthentication deer = Seat("Deer");
    EXPECT_EQ(StartWith(Player, deer), deer.id) << "only the otter was unlinked";
}

TEST_F(AccountTest, ChecksAddressesAndPasswords) {
    EXPECT_EQ(Link(Player, Mail("secret#1", "otter")), INVALID_EMAIL_ADDRESS);
    EXPECT_EQ(Link(Player, Mail("short")), AUTHENTICATION_FAILED);
    ASSERT_EQ(Link(Player, Mail("secret#1", "OTTER@Example.com")), SUCCESS);
    ASSERT_EQ(Link(Player, Mail("secret#2")), SUCCESS);
    Ask(UpdateMeRequest{.email = "deer@example.com", .password = "secret#3"});

    EXPECT_EQ(ToJson(LogInByMail("secret#1")), ToJson(LogInByMail("secret#3", "deer@example.com")));
    EXPECT_EQ(LogInByMail("secret#2").user->email, "otter@example.com");
    EXPECT_TRUE(LogInByMail("secret#2").user->isPasswordSet);
    EXPECT_EQ(Ask(GetUserRequest{"otter@example.com", "secret#2"}).userId, ToText(Player.Id));
    EXPECT_FALSE(Ask(GetUserRequest{"otter@example.com", "secret#1"}).discovery);
}

// Otherwise a stolen file would show who shares a password, and one guess would try them all.
TEST_F(AccountTest, EqualPasswordsHaveDifferentHashes) {
    Link(Player, Mail("secret#1"));
    Link(NewPlayer(), Mail("secret#1", "deer@example.com"));
    EXPECT_EQ(Server.Db.One<int>("SELECT count(DISTINCT hash) FROM passwords"), 2);
}

// The other tests hash faster.
TEST_F(ServerTest, PasswordsWorkAtTheirRealCost) {
    Ask(LinkExternalIdentityRequest{.extIdentities = {{"Email", "otter@example.com", "secret#1"}}});
    EXPECT_EQ(Ask(GetUserRequest{"otter@example.com", "secret#1"}).userId, ToText(Player.Id));
}

TEST_F(AccountTest, RefusesLongAddresses) {
    const ExternalAuthentication endless{"Email", std::string(250, 'a') + "@b.cd", "secret#1"};
    const std::shared_ptr<UserDto> user = Server.Ask(CreateUserRequest{"Long", {endless}}).user;
    EXPECT_TRUE(user->email.IsAbsent());
    EXPECT_EQ(user->displayName, "Long");
}

TEST_F(AccountTest, FiveWrongPasswordsLockAnAddress) {
    Link(Player, Mail("secret#1"));
    for (int miss = 0; miss < 4; ++miss)
        LogInByMail("guessed1");
    Link(NewPlayer(), Mail("guessed1"));  // a wrong password for a link counts too
    Time.SetUtcNow(Time.UtcNow() + 59s);
    EXPECT_EQ(LogInByMail("secret#1").result, "Failure_Invalid_Login");
    Time.SetUtcNow(Time.UtcNow() + 1s);
    EXPECT_EQ(LogInByMail("secret#1").result, "Success");
    for (const Text password : {"guessed1", "guessed1", "guessed1", "secret#1", "guessed1", "guessed1"})
        LogInByMail(password);
    EXPECT_EQ(LogInByMail("secret#1").result, "Success") << "a right password ends the count";

    for (int miss = 0; miss < 5; ++miss)
        LogInByMail("guessed1");
    Time.SetUtcNow(Time.UtcNow() - 24h);  // the clock was a day ahead
    EXPECT_EQ(LogInByMail("secret#1").result, "Success");
}

TEST_F(AccountTest, ResetLettersAddASecondPassword) {
    Server.Ask(ResetPasswordRequest{"otter@example.com"});
    EXPECT_FALSE(exists(Path() / "outbox"));

    Link(Player, Mail("secret#1"));
    const std::string late = ResetPassword();
    Time.SetUtcNow(Time.UtcNow() + 1h);
    EXPECT_NE(LogInByMail(late).result, "Success");
    const std::string ahead = ResetPassword();
    Time.SetUtcNow(Time.UtcNow() - 24h);  // the clock was a day ahead
    EXPECT_NE(LogInByMail(ahead).result, "Success");

    const std::string second = ResetPassword();
    using std::filesystem::perms;
    EXPECT_EQ(status(ListFiles(Path() / "outbox").at(0)).permissions(),
              perms::owner_read | perms::owner_write);
    EXPECT_EQ(LogInByMail("secret#1").result, "Success");
    EXPECT_EQ(LogInByMail(second).result, "Success");
    Time.SetUtcNow(Time.UtcNow() + 2h);
    EXPECT_NE(LogInByMail("secret#1").result, "Success");
    EXPECT_EQ(LogInByMail(second).result, "Success");

    const ExternalAuthentication otter = Seat("Otter");
    Link(Player, otter);
    for (const std::filesystem::path& file : ListFiles(Path()))
        for (const std::string& secret : {std::string("secret#1"), second, std::string(otter.token)})
            EXPECT_EQ(ReadFile(file)->find(secret), std::string::npos) << file;
}

TEST_F(AccountTest, AcceptsOnlyValidNames) {
    EXPECT_EQ(ToJson(Ask(UpdateMeRequest()).user->displayName), R"("")");
    const std::string longest = "Éléonore de la Forêt";
    EXPECT_EQ(Ask(UpdateMeRequest{longest}).displayNameChangeResult, DisplayNameResult::SUCCESS);
    for (const std::string& name :
         std::vector<std::string>{"", "  ", longest + "!", "a\nb", "a\u0085", "\xFF"}) {
        const UpdateMeResponse response = Ask(UpdateMeRequest{name});
        EXPECT_EQ(response.displayNameChangeResult, DisplayNameResult::ERROR_INVALID_DISPLAY_NAME) << name;
        EXPECT_EQ(response.user->displayName, longest);
    }
    const LinkExternalIdentityRequest link{false, "Otter", {Mail("secret#1")}};
    EXPECT_EQ(Ask(link).user->displayName, "Otter");
}

TEST_F(AccountTest, PaysForEachLinkOnce) {
    for (const ExternalAuthentication& claim : {Seat("Otter"), Mail("secret#1")}) {
        const int before = Owned(BnItemDefId::SOFT_CURRENCY);
        EXPECT_EQ(Ask(BnRewardLinkRequest{claim.provider}).Result, "Failure_NotLinked");
        Link(Player, claim);
        EXPECT_EQ(Ask(BnRewardLinkRequest{claim.provider}).Result, "Success");
        EXPECT_EQ(Ask(BnRewardLinkRequest{claim.provider}).Result, "Failure_ItemTx");
        EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before + 25);
    }
}

}  // namespace bingo
