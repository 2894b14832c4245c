#include "match/popup/PopupPreGameplay.h"

#include <gmock/gmock.h>

#include "match/popup/PopupTest.h"

namespace bingo {

class PreGameplayTest : public PopupTest {
  protected:
    PopupPreGameplay& Open() {
        BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, 7);
        return BingoPopup::Show<PopupPreGameplay>([this](PopupPreGameplay& popup) {
            popup.Init(
                1, [this](const MatchConfig& config) { Played.push_back(config.CardNumber); },
                [this] { ++Closed; });
        });
    }
    std::vector<int> Played;
    int Closed = 0;
};

TEST_F(PreGameplayTest, ASmallScreenHasNoRoomForFourCards) {
    for (const double dpi : {240.0, 96.0}) {
        ThisDevice.ScreenDpi = dpi;
        BingoScene size(ThisDevice);
        BingoService::Scene = &size;
        std::vector<int> offered;
        PopupPreGameplay& popup = Open();
        for (const Ref<CardSelectButton>& button : popup.CardSelectButtons)
            if (button->Object().IsActive())
                offered.push_back(button->CardNumber);
        EXPECT_EQ(offered, dpi > 100 ? std::vector({1, 2}) : std::vector({2, 4}));
        popup.OnBack();
    }
    BingoService::Scene = &*Size;
}

TEST_F(PreGameplayTest, ChoosingCardsStartsOneMatch) {
    Inventory.SetQuantity(BnItemDefId::SOFT_CURRENCY, 2);
    PopupPreGameplay& popup = Open();
    EXPECT_TRUE(TapOn(popup, "CardSelectButton_2"));
    Tap(popup.CardSelectButtons[0]->Object());
    EXPECT_EQ(Played, std::vector{2});
    EXPECT_EQ(Closed, 0);
    EXPECT_EQ(World(WorldStateKeys::ROOM_ID), 1);
    EXPECT_FALSE(popup.IsPushed());
}

TEST_F(PreGameplayTest, WithoutDiamondsThereIsNoMatch) {
    PopupPreGameplay& popup = Open();
    EXPECT_TRUE(TapOn(popup, "CardSelectButton_1"));
    EXPECT_TRUE(TapOn(*Screens->GetTopScreen(), "ButtonOk"));
    EXPECT_TRUE(popup.IsOnTop());
    EXPECT_EQ(Played, std::vector<int>());
}

TEST_F(PreGameplayTest, WhoGoesBackIsWhereHeWas) {
    AppStateController::EnterAppState("Map");
    EXPECT_TRUE(TapOn(Open(), "ButtonClose"));
    EXPECT_EQ(World(WorldStateKeys::ROOM_ID), 7);
    EXPECT_EQ(AppStateController::CurrentAppState, "Map");
    EXPECT_EQ(Closed, 1);
    EXPECT_EQ(Played, std::vector<int>());
}

}  // namespace bingo
