#include "analytics/BingoErrorReporting.h"

#include <gmock/gmock.h>

#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "online/records/Analytics.h"
#include "server/AllServices.h"
#include "ui/FlowTools.h"
#include "ui/PopupSystem.h"
#include "ui/StandardPopups.h"

namespace bingo {

using testing::HasSubstr;

[[gnu::noinline]] Routine<> BrokenFlowTest() {
    throw std::runtime_error("the flow is broken");
    co_return;
}

struct ReportTest : GameTest {
    int CountReports() const { return Network.Count("/analytics/exception"); }
    int CountSurveys() const { return Network.Count("/analytics/survey"); }
    Result Break() {
        BingoFlowTools::StartRoutine(BrokenFlowTest);
        const Result isShown = WaitFor<PopupError>();
        PressBack();
        return isShown ? ComeToRest() : isShown;
    }
};

TEST_F(ReportTest, ShowsEveryExceptionButReportsItOnce) {
    Start({.Progress = 1});
    BingoService::ErrorReporting->Context = "testing";
    for (int i = 0; i < 2; ++i)
        ASSERT_TRUE(Break());
    EXPECT_EQ(CountReports(), 1);
    EXPECT_THAT(ListReports(Server()),
                testing::AllOf(HasSubstr("the flow is broken"), HasSubstr("context    testing"),
                               HasSubstr(R"({"vc":"1","vs":"0"})"), HasSubstr("at bingo::BrokenFlowTest")));
    EXPECT_TRUE(OpenRoom(1));

    Restart();
    ASSERT_TRUE(Break());
    EXPECT_EQ(CountReports(), 2);
    EXPECT_TRUE(Network.LastRequest<AnalyticsExceptionReportLogRequest>().Context.IsAbsent());
}

TEST_F(ReportTest, ReportsThePhaseOfTheException) {
    Start({.Progress = 1});
    BingoService::ErrorReporting->Context = "bootstrap";
    LogException(std::runtime_error("the map has a hole"));
    BingoService::ErrorReporting->Context = {};  // changed before the report is sent
    PlayFor(0.1);
    EXPECT_EQ(Network.LastRequest<AnalyticsExceptionReportLogRequest>().Context, "bootstrap");
}

TEST_F(ReportTest, CaughtExceptionCanNameItsContext) {
    Start({.Progress = 1});
    try {
        throw std::runtime_error("the till is broken");
    } catch (const std::exception& error) {
        LogException(error, "Buying");
    }
    PlayFor(2);
    EXPECT_EQ(CountReports(), 1);
    EXPECT_THAT(ListReports(Server()), HasSubstr("context    Buying"));
    EXPECT_TRUE(BingoService::ErrorReporting->Context.IsAbsent());
}

TEST_F(ReportTest, ShownExceptionCausesANewSurvey) {
    Start();
    LogException(std::runtime_error("unseen"));
    Restart();
    EXPECT_EQ(CountSurveys(), 1);
    ASSERT_TRUE(Break());
    Restart();
    EXPECT_EQ(CountSurveys(), 2);
}

TEST_F(ReportTest, EarlyExceptionWaitsForTheOnlineSetup) {
    Launch();
    LogException(std::runtime_error("very early"));
    ASSERT_TRUE(PlayUntil([&] { return CountReports() == 1; }));
    EXPECT_THAT(ListReports(Server()), HasSubstr("very early"));
}

TEST_F(ReportTest, LostReportDoesNotBlockTheGame) {
    Start({.Progress = 1});
    Network.LoseRequest("/analytics/*").Times = NetworkTest::Always;
    ASSERT_TRUE(Break());
    EXPECT_TRUE(BeginMatch(1));
    EXPECT_EQ(CountReports(), 1);
    EXPECT_FALSE(exists(Data.Path() / BingoErrorReporting::FileName));
}

TEST_F(ReportTest, QuitsAndWritesAFileWithoutPopups) {
    Game = Open();
    BingoFlowTools::StartRoutine(BrokenFlowTest);
    Step();
    EXPECT_TRUE(Game->Stage().HasQuit());
    EXPECT_THAT(ReadFile(Data.Path() / BingoErrorReporting::FileName).value_or(""),
                testing::StartsWith(fmt::format("{}\nthe flow is broken\n  at bingo::BrokenFlowTest",
                                                Time.UtcNow().Ticks + (std::int64_t(1) << 62))));
}

}  // namespace bingo
