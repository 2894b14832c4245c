#include "map/PopupPreGameplay.h"

#include <gmock/gmock.h>

#include "app/TutorialEvent.h"
#include "match/popup/PopupTest.h"

namespace bingo {

class PreGameplayTest : public PopupTest {
  protected:
    PopupPreGameplay& Open(std::int64_t roomId = 1) {
        BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, 7);
        return BingoPopup::Show<PopupPreGameplay>([this, roomId](PopupPreGameplay& popup) {
            popup.Init(
                roomId, [this](const MatchConfig& config) { Played.push_back(config.CardNumber); },
                [this] { ++Closed; });
        });
    }
    std::vector<int> Played;
    int Closed = 0;
};

TEST_F(PreGameplayTest, SmallScreensOfferNoFourCards) {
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

TEST_F(PreGameplayTest, NamesTheRoomItsStarsAndPrices) {
    Inventory.SetQuantity(InventoryTools::GetStarItemDefId(1), 2);
    const PopupPreGameplay& popup = Open(1);
    EXPECT_EQ(popup.LabelTitle->Caption, "Level 1");
    const auto isFull = [](const Ref<ClipPlayer>& star) {
        return star->Object().FindChild("Full")->IsActive();
    };
    EXPECT_EQ(std::ranges::count_if(popup.TrophyPanel->Stars, isFull), 2);
    for (const Ref<CardSelectButton>& button : popup.CardSelectButtons) {
        EXPECT_EQ(button->LabelEntryCost->Caption, std::to_string(button->CardNumber));
        EXPECT_TRUE(button->PanelCost->IsSelfActive() && !button->PanelFree->IsSelfActive());
    }
}

TEST_F(PreGameplayTest, ReturningFromTheTeamNotifiesTutorials) {
    int count = 0;
    const auto hear = [&](const OnTutorialEvent&) { ++count; };
    BingoService::EventBus->AddListener<OnTutorialEvent>(&hear);
    PopupPreGameplay& popup = Open();
    EXPECT_EQ(count, 0);
    popup.HandleShowOverview();
    EXPECT_EQ(count, 1);
    BingoService::EventBus->RemoveListener<OnTutorialEvent>(&hear);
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

TEST_F(PreGameplayTest, ShowsASilhouetteUntilTheRewardIsWon) {
    const auto look = [this](std::int64_t roomId, bool doesTap) {
        PopupPreGameplay& popup = Open(roomId);
        const ObjectivePanelController& panel = *popup.ObjectivePanel;
        if (doesTap)
            TapOn(popup, "buttonShowCallout");
        const Sprite& item = *panel.PanelReward->Image;
        std::string seen = !item.Object().IsActive()         ? ""
                           : item.Shade == Shade::Silhouette ? "shadow"
                                                             : item.Image;
        if (panel.panelCallout->Content->IsActive())
            seen += ", explained";
        popup.OnBack();
        return seen;
    };
    EXPECT_EQ(look(2, false), "shadow");
    EXPECT_EQ(look(1, false), "");
    EXPECT_EQ(look(2, true), "shadow, explained");
    EXPECT_EQ(look(3, false), "shadow, explained");
    Inventory.SetQuantity(4001, 1);
    EXPECT_EQ(look(3, true), "item-kite");
}

TEST_F(PreGameplayTest, ClosingRestoresThePreviousState) {
    AppStateController::EnterAppState(AppStateName::Map);
    EXPECT_TRUE(TapOn(Open(), "ButtonClose"));
    EXPECT_EQ(World(WorldStateKeys::ROOM_ID), 7);
    EXPECT_EQ(AppStateController::CurrentAppState, "Map");
    EXPECT_EQ(Closed, 1);
    EXPECT_EQ(Played, std::vector<int>());
}

}  // namespace bingo
