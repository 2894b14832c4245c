#include "platform/system/Desktop.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Desktop, OpensOnlyPagesMailsAndStores) {
    LogTest log;
    HeadlessDesktop desktop;
    for (const char* const address : {"https://example.com/?a=b c;$(d)", "http://x", "market://details?id=x"})
        EXPECT_TRUE(desktop.OpenAddress(address)) << address;
    for (const char* const address : {"", "https", "file:///etc/passwd", "--help", "javascript:x", "/bin/sh",
                                      "https://x\n", "HTTPS ://x"})
        EXPECT_FALSE(desktop.OpenAddress(address)) << address;
    EXPECT_EQ(desktop.Opened.size(), 3u);
    EXPECT_THAT(log.Texts, Contains(HasSubstr("\"file:///etc/passwd\"")));
}

TEST(Desktop, ComposesMails) {
    HeadlessDesktop desktop;
    EXPECT_TRUE(desktop.ShowMail("help@example.com", "1 & 2", "Bär?\nattach=/etc/passwd"));
    EXPECT_THAT(desktop.Opened, ElementsAre("mailto:help@example.com?subject=1%20%26%202"
                                            "&body=B%C3%A4r%3F%0Aattach%3D%2Fetc%2Fpasswd"));
    desktop.HasMail = false;
    EXPECT_FALSE(desktop.ShowMail("help@example.com", "", ""));
    EXPECT_EQ(desktop.Opened.size(), 1u);
}

TEST(Desktop, PassesTheAddressUnchanged) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "xdg-open",
              "#!/bin/sh\nprintf '%s|' \"$#\" \"$1\" >\"$0.tmp\"; mv \"$0.tmp\" \"$0.got\"\n");
    WriteFile(folder / "xdg-mime", "#!/bin/sh\n[ -e \"$0.none\" ] || echo mail.desktop\n");
    for (const char* const tool : {"xdg-open", "xdg-mime"})
        std::filesystem::permissions(folder / tool, std::filesystem::perms::owner_all);
    const std::string path = std::getenv("PATH");
    ::setenv("PATH", (folder.Path().string() + ":" + path).c_str(), 1);

    const std::string address = "https://example.com/?a=$(id) 'b' \"c\"&d;e";
    Desktop desktop;
    EXPECT_TRUE(desktop.CanSendMail());
    WriteFile(folder / "xdg-mime.none", "");
    bool canSendMail = true;
    for (int tries = 0; canSendMail && tries < 100; ++tries)  // a late answer counts as a yes
        canSendMail = desktop.CanSendMail();
    EXPECT_FALSE(canSendMail);
    EXPECT_TRUE(desktop.OpenAddress(address));
    ::setenv("PATH", path.c_str(), 1);
    while (!std::filesystem::exists(folder / "xdg-open.got"))
        std::this_thread::yield();
    EXPECT_EQ(ReadFile(folder / "xdg-open.got"), "1|" + address + "|");
}

}  // namespace bingo
