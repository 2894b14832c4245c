#include "app/BingoLogging.h"

#include <gmock/gmock.h>

#include <thread>

#include "app/BingoService.h"
#include "foundation/Files.h"
#include "foundation/FilesTest.h"

namespace bingo {

struct ErrorReportingTest : IErrorReporting {
    void LogException(const std::string& message, const std::string&) override {
        Reports.push_back(message);
        Thread = std::this_thread::get_id();
    }
    std::vector<std::string> Reports;
    std::thread::id Thread;
};

TEST(BingoLogging, ReportsExceptionsOfAnyThreadOnTheMainOne) {
    BingoLogging logging;
    std::thread([] {
        LogWarning("the card has no such square");
        LogException(std::runtime_error("the hopper has no balls"));
    }).join();
    logging.ReportExceptions();  // too early, and nothing is lost

    Registered<ErrorReportingTest, IErrorReporting> reporting{BingoService::ErrorReporting};
    logging.ReportExceptions();
    logging.ReportExceptions();
    EXPECT_THAT(reporting->Reports, testing::ElementsAre("the hopper has no balls"));
    EXPECT_EQ(reporting->Thread, std::this_thread::get_id());
}

TEST(ZarnDebug, ChannelLetsThroughWhatIsNoMoreDetailedThanItsLevel) {
    std::vector<std::string> texts;
    const auto sink = [&](const LogLine& line) {
        texts.push_back(line.Text);
        ZarnDebug::Log(LogLevel::Error, LogChannel::Net, "not heard");
    };
    ZarnDebug::OnLog.Add(&sink);
    ZarnDebug::ChannelLevels[LogChannel::Net] = LogLevel::Warning;
    ZarnDebug::Log(LogLevel::Info, LogChannel::Net, "info");
    ZarnDebug::Log(LogLevel::Warning, LogChannel::Net, "warning");
    ZarnDebug::Log(LogLevel::Verbose, LogChannel::Audio, "verbose");
    ZarnDebug::ChannelLevels.clear();
    ZarnDebug::OnLog.Remove(&sink);
    EXPECT_THAT(texts, testing::ElementsAre("warning", "verbose"));
}

TEST(ZarnDebugLogFile, TakesAnotherFileWhenItCannotWriteTheFirst) {
    const TestFolder folder;
    ZarnDebugLogFile sink(folder / "logs");
    sink.Handle({LogLevel::Warning, LogChannel::Net, "no answer"});
    const auto files = ListFiles(folder / "logs");
    ASSERT_EQ(files.size(), 1);
    EXPECT_THAT(files[0].filename(),
                testing::MatchesRegex("log_[0-9]{4}(-[0-9]{2}){2}_([0-9]{2}-){2}[0-9]{2}_0[0-9]{3}.txt"));
    EXPECT_THAT(
        ReadFile(files[0]),
        testing::Optional(testing::EndsWith("Z  0.000  0.000 [WARNING    NET         ] no answer\n")));

    std::filesystem::remove(files[0]);
    std::filesystem::create_directory(files[0]);
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // names tell them apart
    EXPECT_ANY_THROW(sink.Handle({LogLevel::Warning, LogChannel::Net, "lost"}));
    sink.Handle({LogLevel::Warning, LogChannel::Net, "kept"});
    EXPECT_EQ(ListFiles(folder / "logs").size(), 1);
}

}  // namespace bingo
