#include "online/records/Account.h"

#include "foundation/LogTest.h"
#include "online/request/RequestTest.h"

namespace bingo {

class AccountTest : public RequestTest {};

TEST_F(AccountTest, NoSecretReachesTheLog) {
    LogTest log;
    bool hasFailed = false;
    Factory.Call(LoginUserRequest{.email = "frog@pond.example", .password = "S3cret"})
        .WithFailureHandler([&](const RequestInfo& failure) {
            hasFailed = failure.Description.find("S3cret") == std::string::npos;
            return true;
        })
        .Execute();
    EXPECT_NE(Sent().Body.find("S3cret"), std::string::npos);
    Respond(R"({"result":"Success","sessionToken":["S3cret"]})");  // can't be read
    EXPECT_TRUE(hasFailed);
    ASSERT_EQ(log.Texts.size(), 1u);
    EXPECT_EQ(log.Texts[0].find("S3cret"), std::string::npos) << log.Texts[0];
}

}  // namespace bingo
