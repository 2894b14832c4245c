#include "online/records/Analytics.h"

#include "server/ServerTest.h"

namespace bingo {

using testing::HasSubstr;
using testing::Not;

TEST_F(ServerTest, EventsBelongToTheirSender) {
    Ask(AnalyticsStatTrackRequest{.UserId = "987654", .Key = "wheel_spin"});
    EXPECT_THAT(ListReports(Server), HasSubstr("event of user " + std::to_string(Player.Id)));
    EXPECT_THAT(ListReports(Server), Not(HasSubstr("987654")));
}

TEST_F(ServerTest, ListsReportsNewestFirstAndEscaped) {
    Server.Ask(AnalyticsHardwareSurveyLogRequest{.Survey = "first"});
    Server.Ask(AnalyticsExceptionReportLogRequest{.Message = "\x1b[2J\r\xc2\x9b é\n2027 survey"});
    const std::string list = ListReports(Server);
    EXPECT_THAT(list, HasSubstr("\\u001B[2J\\u000D\\u009B é\n             2027 survey\n"));
    EXPECT_LT(list.find("exception"), list.find("first"));
}

TEST_F(ServerTest, LimitsStoredReports) {
    Server.Ask(AnalyticsExceptionReportLogRequest{.Message = std::string(100'000, 'x')});
    EXPECT_LT(ListReports(Server).size(), 9000u);

    for (int i = 0; i < 210; ++i)
        Server.Ask(AnalyticsHardwareSurveyLogRequest{.Survey = "<" + std::to_string(i) + ">"});
    EXPECT_THAT(ListReports(Server), testing::AllOf(HasSubstr("<209>"), HasSubstr("<10>"),
                                                    Not(HasSubstr("<9>")), HasSubstr("exception")));
}

}  // namespace bingo
