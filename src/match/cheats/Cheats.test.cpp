#include <gmock/gmock.h>

#include "main/GameTest.h"
#include "match/BingoGame.h"
#include "match/cheats/CheatPanel.h"

namespace bingo {

// The panel would destroy itself, so its buttons and its row are moved out of it.
struct CheatTest : GameTest {
    CheatTest() {
        Start();
        EXPECT_TRUE(BeginMatch(1));
        SceneObject& shelf = Game->Stage().Root.AddChild("Shelf");
        shelf.SetActive(false);
        auto& manager = shelf.Add<CheatsManager>();
        manager.PanelTemplate = "Templates/Cheats/Panel";
        manager.BuildPanel();
        Panel = shelf.FindBelow<CheatController>();
        Row = shelf.FindBelow<CheatInventoryItem>();
        Panel->CreateButtons();
        Panel->Grid->Object().SetParent(Game->Stage().Root);
        Row->Object().SetParent(Game->Stage().Root);
        Step();
    }
    template <class Cheat>
    Cheat& Get() {
        return *Panel->Grid->Object().FindBelow<Cheat>();
    }

    Ref<CheatController> Panel;
    Ref<CheatInventoryItem> Row;
    BingoGame& Match() { return *BingoService::Game; }
};

TEST_F(CheatTest, PlayersNeverReachCheats) {
    EXPECT_TRUE(Find("Cheats").Children().empty());
    EXPECT_EQ(Panel->Cheats.size(), 11u);
    EXPECT_EQ(Panel->Grid->PerLine, 3);

    Get<CheatPause>().Object().Find<Button>()->Click.Raise();
    EXPECT_FALSE(Get<CheatPause>().IsActive());
    EXPECT_EQ(Time.TimeScale, 1);

    Find("Cheats").AddChild("Other").Add<CheatController>();
    Step();
    EXPECT_TRUE(Find("Cheats").Children().empty());
}

TEST_F(CheatTest, CheatsChangeTheMatch) {
    const auto& counter = Match().BingoGameStatsHandler.BingoCounter;
    Get<CheatAddMoreBingos>().OnActivate();
    EXPECT_EQ(counter.BingoLimit(), counter.BingoOrder() + 999);

    Get<CheatSquareCalled>().OnActivate();
    for (const BingoSquare& square : Match().Cards.back().Squares)
        EXPECT_TRUE(square.HasStatesAll(BingoSquareState::HasCalledBall));

    const int ballCount = Match().BallHopper.BallSequenceAll;
    Get<CheatPause>().OnActivate();
    for (int i = 0; i < 100; ++i)
        Game->Stage().Frame(0.1);
    EXPECT_EQ(Match().BallHopper.BallSequenceAll, ballCount);
    Get<CheatPause>().Deactivate();
    PlayFor(0.1);
    EXPECT_EQ(Match().BallHopper.BallSequenceAll, ballCount + 1);

    for (const double seconds : {2.0, 0.5, 0.1, 999'999.0, Match().BallHopper.TimeBetweenBallsMatch}) {
        Get<CheatSpeed>().OnActivate();
        EXPECT_EQ(Match().BallHopper.TimeBetweenBalls, seconds);
    }

    Get<CheatRemoveBingos>().OnActivate();
    EXPECT_EQ(counter.BingoLimit(), counter.BingoOrder());
}

TEST_F(CheatTest, RowReadsTheFirstNumber) {
    Row->InputItemId->SetValue("item 13, not 7");
    Row->UpdateItem();
    EXPECT_EQ(Row->ItemId, 13);
    EXPECT_EQ(Row->ItemQuantity, Owned(13));

    for (const char* text : {"none", "99999999999999999999"}) {
        Row->InputItemId->SetValue(text);
        Row->UpdateItem();
        EXPECT_EQ(Row->ItemId, 0);
        EXPECT_EQ(Row->InputItemQuantity->GetValue(), ToText(Owned(13)));
    }
}

}  // namespace bingo
