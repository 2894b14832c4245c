#include "app/log/BingoLogging.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <thread>

#include "app/BingoService.h"
#include "app/log/ExceptionQueue.h"
#include "foundation/RoutineRunner.h"

namespace bingo {

struct ErrorReportingTest : IErrorReporting {
    void LogException(const std::string& message, const std::string&) override {
        Reports.push_back(message);
        Thread = std::this_thread::get_id();
        throw std::runtime_error("a report that fails makes no other");
    }
    std::vector<std::string> Reports;
    std::thread::id Thread;
};

TEST(ExceptionQueue, ReportsExceptionsOnTheMainThread) {
    ExceptionQueue exceptions;
    std::thread([] {
        LogWarning("the card has no such square");
        LogException(std::runtime_error("the hopper has no balls"));
    }).join();
    exceptions.ReportExceptions();  // no reporter yet: nothing is lost

    Registered<ErrorReportingTest, IErrorReporting> reporting{BingoService::ErrorReporting};
    exceptions.ReportExceptions();
    exceptions.ReportExceptions();
    EXPECT_THAT(reporting->Reports, testing::ElementsAre("the hopper has no balls"));
    EXPECT_EQ(reporting->Thread, std::this_thread::get_id());
}

[[gnu::noinline]] Routine<> DealCardsTest() {
    throw std::runtime_error("the room has no cards");
    co_return;
}

TEST(BingoLogging, ErrorsReachStderrWithTheirStack) {
    BingoLogging logging;
    RoutineRunner async;
    async.Enqueue(DealCardsTest);
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    async.Step();
    ZarnDebug::Assert(false, "balls:", 76);
    LogWarning("the card is odd");
    std::puts("still heard");
    EXPECT_THAT(
        testing::internal::GetCapturedStderr(),
        testing::ContainsRegex("Z .ERROR     . the room has no cards\n  at bingo::DealCardsTest(.|\n)*"
                               "Z .ERROR     . Assert balls: 76\n  at "));
    EXPECT_THAT(testing::internal::GetCapturedStdout(),
                testing::EndsWith("Z [WARNING   ] the card is odd \nstill heard\n"));
}

// As when "less" quits in "./play | less".
TEST(BingoLogging, OutlivesItsReader) {
    const BingoLogging logging;
    const int output = ::dup(STDOUT_FILENO);
    int ends[2];
    ASSERT_EQ(::pipe(ends), 0);
    ::dup2(ends[1], STDOUT_FILENO);
    ::close(ends[0]);
    ::close(ends[1]);
    for (int line = 0; line < 3; ++line)
        LogWarning("nobody reads this");
    ::dup2(output, STDOUT_FILENO);
    ::close(output);
}

TEST(ExceptionQueue, ReportsFailedAssertions) {
    ExceptionQueue exceptions;
    Registered<ErrorReportingTest, IErrorReporting> reporting{BingoService::ErrorReporting};
    ZarnDebug::Assert(true, "holds");
    ZarnDebug::AssertEnabled = false;
    ZarnDebug::Assert(false, "switched off");
    ZarnDebug::AssertEnabled = true;
    ZarnDebug::Assert(false, "balls:", 76);
    exceptions.ReportExceptions();
    EXPECT_THAT(reporting->Reports, testing::ElementsAre("Assert"));
}

TEST(ZarnDebug, ChannelLevelsFilterMessages) {
    std::vector<std::string> texts;
    const auto sink = [&](const LogLine& line) {
        texts.push_back(line.Parts.at(0));
        ZarnDebug::Log(Level::Error, Channel::Ui, "not heard");
    };
    ZarnDebug::OnLog.Add(&sink);
    BingoLogging::SetChannels(Level::Verbose);
    ZarnDebug::ChannelLevelMap[Channel::Net] = Level::Warning;
    ZarnDebug::Log(Level::Info, Channel::Net, "info");
    ZarnDebug::Log(Level::Warning, Channel::Net, "warning");
    ZarnDebug::Log(Level::Error, Channel::Net);  // the sink throws, and the log goes on
    ZarnDebug::Log(Level::Verbose, Channel::Ai, 7);
    ZarnDebug::Log(Level::Fatal, Channel(17), "has no level");
    ZarnDebug::Log(Level::Silent, Channel(17), "silent");
    ZarnDebug::LoggingEnabled = false;
    ZarnDebug::Log(Level::Fatal, Channel::Net, "switched off");
    ZarnDebug::LoggingEnabled = true;
    ZarnDebug::OnLog.Remove(&sink);
    EXPECT_THAT(texts, testing::ElementsAre("warning", "7", "silent"));
}

}  // namespace bingo
