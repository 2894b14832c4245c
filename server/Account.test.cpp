#include "online/records/HealthCheck.h"
#include "online/request/Authenticator.h"
#include "server/ServerTest.h"

namespace bingo {

using AccountTest = ServerTest;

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

}  // namespace bingo
