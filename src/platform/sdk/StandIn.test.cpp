#include "platform/sdk/StandIn.h"

#include <gmock/gmock.h>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/scene/SceneTest.h"
#include "platform/sdk/AdvertSdk.h"

namespace bingo {

using testing::ElementsAre;

struct StandInTest : SceneTest {
    ~StandInTest() override { Stage.Close(); }
    Routine<> Announce(AdvertView view) {
        PlayedViews.push_back(view);
        co_await NextStep();
        Results.push_back("announced");
        throw std::runtime_error("the server is away");
    }

    ThrowAwayFolder Data;
    StandInHost Host{Stage, Data.Path()};
    std::vector<std::string> Results;
    std::vector<AdvertView> PlayedViews;
};

TEST_F(StandInTest, DialogTakesAllTouchesAndTheBackKey) {
    Build(R"(<UiRoot Order="200"><Button Name="Below" Position="500,0" Size="100,100"/></UiRoot>)");
    StandInDialog& dialog = StandInDialog::Show(Stage, "Title", "Text");
    dialog.AddChoice("Yes", "Yes", [&] { Results.push_back("yes"); });
    dialog.SetCancel([&] { Results.push_back("cancel"); });
    Stage.Step();
    EXPECT_FALSE(Tap(*Stage.Find("Below")));

    Stage.Keys.Press(BackKey);
    EXPECT_FALSE(Stage.Keys.WasPressed(BackKey));
    Stage.Keys.Press(BackKey);
    Stage.Keys.Release(BackKey);
    EXPECT_FALSE(Stage.Keys.WasReleased(BackKey));
    EXPECT_THAT(Results, ElementsAre("cancel"));
    EXPECT_TRUE(Tap(*Stage.Find("Below")));
}

TEST_F(StandInTest, AnnouncesViewsBeforeReportingTheEnd) {
    AdvertStandIn adverts(Host);
    adverts.AnnounceView = [this](AdvertView view) { return Announce(view); };
    adverts.Start({.UserId = "7"});
    for (const char* button : {"Cross", "Finish", "Finish"}) {
        adverts.Request([&](IAdvertSdk::Offer, const std::string& ad) {
            adverts.Play(ad, [] {}, [&](const std::string& message) { Results.push_back(message); });
        });
        PlayFor(button == std::string("Cross") ? 5 : 6);
        ASSERT_TRUE(Tap(*Stage.Find("StandInDialog")->FindDescendant(button)));
        PlayFor(0.5);
    }
    EXPECT_THAT(Results,
                ElementsAre("CLOSE_ABORTED", "announced", "CLOSE_FINISHED", "announced", "CLOSE_FINISHED"));
    EXPECT_EQ(PlayedViews.at(0).UserId, "7");
    EXPECT_NE(PlayedViews.at(0).ViewId, PlayedViews.at(1).ViewId);
}

TEST_F(StandInTest, FullRecordStartsOver) {
    const std::filesystem::path file = Data.Path() / StandInHost::RecordName;
    WriteFile(file, std::string(StandInHost::RecordBytesMax, '\n'));
    Host.Record("test", "call", {{"name", "a\nb"}});
    EXPECT_THAT(*ReadFile(file),
                testing::MatchesRegex(R"(\{"time":"[^"]*","sdk":"test","call":"call","name":"a\\nb"\}.)"));
}

}  // namespace bingo
