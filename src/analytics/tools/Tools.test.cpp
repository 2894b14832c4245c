#include <gmock/gmock.h>

#include "analytics/tools/BingoEtcetera.h"
#include "analytics/tools/PopupFileBrowser.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "ui/BingoPopup.h"

namespace bingo {

using testing::ElementsAre;
using ToolsTest = GameTest;

TEST_F(ToolsTest, FileBrowserKeepsTheNewestLogs) {
    Start();
    const ThrowAwayFolder folder;
    const auto at = [&](const char* name) { return folder.Path() / name; };
    for (const char* name : {"log-3.txt", "log-1.txt", "a.png", "log-4.txt", "log-2.txt"})
        WriteFile(at(name), "");
    std::string chosen;
    const auto open = [&] {
        BingoPopup::Show<PopupFileBrowser>([&](PopupFileBrowser& popup) {
            popup.Init(folder.Path(), [&](const std::string& path) { chosen = path; });
        });
        return WaitFor<PopupFileBrowser>();
    };

    ASSERT_TRUE(open());
    ASSERT_TRUE(Tap(*Top<PopupFileBrowser>()->Grid->Items().at(0)));
    EXPECT_EQ(chosen, at("log-4.txt"));
    ASSERT_TRUE(TapOn("ButtonDelete"));
    EXPECT_THAT(ListFiles(folder.Path()), ElementsAre(at("a.png"), at("log-3.txt"), at("log-4.txt")));

    ASSERT_TRUE(open());
    EXPECT_EQ(Top<PopupFileBrowser>()->Grid->Items().size(), 3u);
}

TEST_F(ToolsTest, RatingAsksFirstAndNeedsAnAddress) {
    Start();
    BingoEtcetera tools;
    tools.ShowRate();
    EXPECT_FALSE(tools.ShowEmail("a@b.example", "", ""));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);

    Settings.Config[FeedbackTools::ReviewSetting] = "";  // overrides the server's setting
    tools.Init();
    tools.ShowRate();
    ASSERT_TRUE(WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("This version has no store page."));
    PressBack();

    Settings.Config[FeedbackTools::ReviewSetting] = "https://store.example/bingo";
    tools.ShowRate();
    ASSERT_TRUE(WaitFor<PopupConfirm>());
    EXPECT_THAT(Outside.Opened, testing::IsEmpty());
    ASSERT_TRUE(TapOn("Button2"));
    EXPECT_THAT(Outside.Opened, ElementsAre("https://store.example/bingo"));
}

}  // namespace bingo
