#include "platform/sdk/StandIn.h"

#include <gmock/gmock.h>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/scene/SceneTest.h"
#include "platform/sdk/AdvertSdk.h"
#include "platform/sdk/PaymentStandIn.h"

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
    Build(R"(
<UiRoot Order="200" SurvivesSceneChange="true"><Button Name="Below" Position="500,0" Size="100"/></UiRoot>)");
    StandInDialog& dialog = StandInDialog::Show(Stage, "Title", "Text");
    dialog.AddChoice("Yes", "Yes", [&] { Results.push_back("yes"); });
    dialog.SetCancel([&] { Results.push_back(Stage.Find("StandInDialog") ? "too early" : "cancel"); });
    Stage.Clear();  // the scene changes meanwhile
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

TEST_F(StandInTest, DialogHasRoomForAllChoices) {
    StandInDialog& dialog = StandInDialog::Show(Stage, "Title", "Text");
    for (const char* const places :
         {"0,0 ", "-120,0 120,0 ", "-240,0 0,0 240,0 ", "-240,0 0,0 240,0 0,-88 "}) {
        dialog.AddChoice("Seat", "Seat", {});
        std::string shown;
        for (auto& choice : dialog.Choices->Children())
            shown += fmt::format("{},{} ", choice->Position.X + 0.0f, choice->Position.Y + 0.0f);
        EXPECT_EQ(shown, places);
        const Rect card = dialog.Card->BoundsIn(Stage.Root);
        const Rect last = dialog.Choices->Children().back()->Find<Button>()->BoundsIn(Stage.Root);
        EXPECT_EQ(card.United(last), card) << places;
    }
}

TEST_F(StandInTest, AnnouncesViewsBeforeReportingTheEnd) {
    AdvertStandIn adverts(Host);
    adverts.AnnounceView = [this](AdvertView view) { return Announce(view); };
    adverts.Start({.UserId = "7"});
    // The cross aborts an advert of five seconds only until that is over.
    for (const auto& [button, seconds] : {std::pair("Cross", 5), {"Cross", 6}, {"Finish", 6}}) {
        adverts.Request([&](IAdvertSdk::Offer, const std::string& ad) {
            adverts.Play(ad, [] {}, [&](const std::string& message) { Results.push_back(message); });
        });
        PlayFor(seconds);
        ASSERT_TRUE(Tap(*Stage.Find("StandInDialog")->FindDescendant(button)));
        PlayFor(0.5);
    }
    EXPECT_THAT(Results,
                ElementsAre("CLOSE_ABORTED", "announced", "CLOSE_FINISHED", "announced", "CLOSE_FINISHED"));
    EXPECT_EQ(PlayedViews.at(0).UserId, "7");
    EXPECT_NE(PlayedViews.at(0).ViewId, PlayedViews.at(1).ViewId);
}

TEST_F(StandInTest, StoreOpensWithADamagedJournal) {
    const std::string journal = Data / PaymentStandIn::JournalName;
    PaymentStandIn store(Host, "ProductId,Amount,Currency\ntreats,1.99,USD\n");
    const auto onReady = [&](const StoreReadyState& state) {
        Results.push_back(state == StoreReadyState::Ready ? "ready" : "broken");
    };
    store.OnReady.Add(&onReady);
    for (const char* const damaged : {"[{\"half", "[{\"again"}) {
        WriteFile(journal, damaged);
        store.Initialize({"treats"});
        PlayFor(0.1);
        EXPECT_EQ(ReadFile(journal + ".damaged"), damaged);
    }
    EXPECT_THAT(Results, ElementsAre("ready", "ready"));
}

TEST_F(StandInTest, StoreSellsOnlyWhatHasAPrice) {
    PaymentStandIn store(Host, "ProductId,Amount,Currency\ntreats,1.99,USD\n");
    const auto onReady = [&](const StoreReadyState& state) {
        Results.push_back(state == StoreReadyState::CriticalError ? "closed" : "open");
    };
    store.OnReady.Add(&onReady);
    store.Initialize({"new", "treats"});
    PlayFor(0.1);
    EXPECT_THAT(Results, ElementsAre("open"));
    EXPECT_THAT(store.GetProducts(), ElementsAre(testing::Field(&StoreProduct::Id, "treats")));
}

TEST_F(StandInTest, FullRecordStartsOver) {
    const std::filesystem::path file = Data.Path() / StandInHost::RecordName;
    WriteFile(file, std::string(StandInHost::RecordBytesMax, '\n'));
    Host.Record("test", "call", {{"name", "a\nb"}});
    EXPECT_THAT(*ReadFile(file),
                testing::MatchesRegex(R"(\{"time":"[^"]*","sdk":"test","call":"call","name":"a\\nb"\}.)"));

    StandInHost{Stage, file}.Record("test", "call");  // can't be written: the game goes on
    EXPECT_EQ(Logged.Texts.size(), 1u);
}

}  // namespace bingo
