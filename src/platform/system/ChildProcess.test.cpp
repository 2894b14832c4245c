#include "platform/system/ChildProcess.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <optional>

namespace bingo {

TEST(ChildProcess, TalksAndEndsWithItsOwner) {
    std::optional<ChildProcess> child(std::in_place, "/bin/sh",
                                      std::vector<std::string>{"-c", "echo $SECRET $1; cat", "sh", "$(a) b"},
                                      std::vector<std::string>{"SECRET=treat"});
    EXPECT_EQ(child->ReadLine(60), "treat $(a) b");
    EXPECT_THROW(child->ReadLine(0.01), std::runtime_error);
    child->WriteLine("again");
    EXPECT_EQ(child->ReadLine(60), "again");
    child.reset();

    EXPECT_THROW(ChildProcess("/bin/no-such-program", {}, {}), std::runtime_error);
}

TEST(ChildProcess, NoticesDeathEvenIfSigchldIsIgnored) {
    for (const auto onDeath : {SIG_IGN, SIG_DFL}) {
        std::signal(SIGCHLD, onDeath);
        const ChildProcess child("/bin/cat", {}, {});
        EXPECT_TRUE(child.IsRunning());
        ::kill(child.Id(), SIGKILL);
        for (int tries = 0; child.IsRunning() && tries < 10'000; ++tries)
            ::usleep(1000);
        EXPECT_FALSE(child.IsRunning());
    }
}

TEST(ChildProcess, WritingNeverBlocks) {
    for (const int signal : {SIGSTOP, SIGKILL}) {
        ChildProcess child("/bin/cat", {}, {});
        ::kill(child.Id(), signal);
        for (int i = 0; i < 10'000; ++i)
            child.WriteLine(std::string(100, 'x'));
    }
}

}  // namespace bingo
