#include <gmock/gmock.h>
#include <netinet/in.h>

#include <thread>

#include "app/log/BingoLogging.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

class LogSinkTest : public testing::Test {
  protected:
    LogSinkTest() { BingoLogging::SetChannels(Level::Verbose); }
    const LogLine Line{Level::Warning, Channel::Net, {"no café", Text(), "3"}};
};

TEST_F(LogSinkTest, ConsoleHasAPlainAndAPrettyForm) {
    std::vector<LogMessage> shown;
    ZarnDebugLogConsole sink([&](const LogMessage& message) { shown.push_back(message); });
    sink.Handle(Line);
    sink.Handle({Level::Silent, Channel::Net, {"nothing"}});
    sink.Handle({Level::Fatal, Channel::Net, {std::string(8186, 'x') + "éé"}});
    sink.LoggingPrettyEnabled = true;
    sink.Handle({Level::Debug, Channel::Ui, {Text()}});

    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(shown[0].Type, LogType::Warning);
    EXPECT_EQ(shown[0].Text, "NET, no café, , 3");
    EXPECT_EQ(shown[1].Type, LogType::Error);
    EXPECT_THAT(shown[1].Text, testing::EndsWith("xé")) << "it is cut between two characters";
    EXPECT_EQ(shown[2].Type, LogType::Log);
    EXPECT_THAT(shown[2].Text, testing::MatchesRegex("<b><color=#[0-9A-F]{6}>UI</color></b> "
                                                     "<color=white>[|]</color> <i>null</i>"));
}

TEST_F(LogSinkTest, StartsAnotherFileIfWritingFails) {
    const ThrowAwayFolder folder;
    ZarnDebugLogFile sink(folder / "logs");
    sink.Handle(Line);
    const auto files = ListFiles(folder / "logs");
    ASSERT_EQ(files.size(), 1);
    EXPECT_THAT(files[0].filename(),
                testing::MatchesRegex("log_[0-9]{4}(-[0-9]{2}){2}_([0-9]{2}-){2}[0-9]{2}_0[0-9]{3}.txt"));
    const std::string text = ReadFile(files[0]).value();
    EXPECT_THAT(text, testing::StartsWith("\xEF\xBB\xBF"));
    EXPECT_THAT(text, testing::EndsWith("Z  0.000  0.000 [WARNING    NET         ] no café  3 \n"));

    std::filesystem::remove(files[0]);
    std::filesystem::create_directory(files[0]);
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // so that the names differ
    sink.Handle(Line);
    EXPECT_EQ(ListFiles(folder / "logs").size(), 0);
    sink.Handle(Line);
    EXPECT_EQ(ListFiles(folder / "logs").size(), 1);
}

TEST_F(LogSinkTest, DatagramIsAsciiAndFitsAPacket) {
    const Socket receiver(SOCK_DGRAM);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    ASSERT_EQ(::bind(receiver.Descriptor, reinterpret_cast<sockaddr*>(&address), size), 0);
    ::getsockname(receiver.Descriptor, reinterpret_cast<sockaddr*>(&address), &size);

    ZarnDebugLogNet unheard(1);
    for (int i = 0; i < 3; ++i)
        EXPECT_NO_THROW(unheard.Handle(Line));

    ZarnDebugLogNet sink(ntohs(address.sin_port));
    sink.Handle(Line);
    sink.Handle({Level::Info, Channel::Net, {std::string(2000, 'x')}});
    char text[4000];
    EXPECT_EQ(std::string(text, ::recv(receiver.Descriptor, text, sizeof text, 0)), "no caf?  3 ");
    EXPECT_EQ(::recv(receiver.Descriptor, text, sizeof text, 0), 1500);
}

}  // namespace bingo
