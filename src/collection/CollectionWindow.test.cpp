#include <gmock/gmock.h>

#include "collection/CharacterList.h"
#include "collection/CharacterProgress.h"
#include "collection/CharacterViews.h"
#include "collection/CollectionDisplayController.h"
#include "collection/CollectionItemStrip.h"
#include "collection/PopupCharacterCollection.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "collection/wheel/PopupCharacterWheel.h"
#include "main/GameTest.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/CharacterDisplay.h"
#include "ui/HudButtons.h"

namespace bingo {

using testing::ElementsAre;
using testing::IsEmpty;

// After room 5: the panda is rescued, the badger is found without its first item, and all others are lost.
class CollectionWindowTest : public GameTest {
  protected:
    static constexpr std::int64_t Panda = 3000, Blanket = 4002, Lamp = 4003;

    CollectionWindowTest() {
        Start({.Progress = 5, .Items = {{Blanket, 0}, {Lamp, 3}, {BnItemDefId::AccessWheel, 1}}});
    }
    ~CollectionWindowTest() override { EXPECT_THAT(Logged.Texts, IsEmpty()); }

    template <class T>
    static std::vector<T*> Shown() {
        std::vector<T*> shown = Top<UIScreen>()->Object().FindAllBelow<T>();
        std::erase_if(shown, [](const T* each) { return !each->Object().IsActive(); });
        return shown;
    }
    static std::vector<std::string> Portraits() {
        std::vector<std::string> seen;
        for (const CharacterSelectItem* item : Shown<CharacterSelectItem>())
            seen.push_back(item->LabelName->Caption + ": " + item->LabelStatus->Caption);
        return seen;
    }
    static std::string Tiles() {  // how many of each the player has; a dash for an empty tile
        std::string seen;
        for (const CollectionItemDisplay* tile : Shown<CollectionItemDisplay>())
            seen += tile->ImageBackgroundCleared->IsActive()  ? "-"
                    : tile->PanelCount->IsActive()            ? tile->Quantity->Caption
                    : tile->ImageBackgroundActive->IsActive() ? "1"
                                                              : "0";
        return seen;
    }
    static bool HasPicture(const std::string& image) {
        return std::ranges::count(Shown<Sprite>(), image, &Sprite::Image) > 0;
    }
    static const std::string& Title() { return Top<CollectionWindow>()->LabelTitle->Caption; }
};

TEST_F(CollectionWindowTest, ScreenShowsEveryCharacter) {
    ASSERT_TRUE(TapOn("ButtonCollection"));
    EXPECT_THAT(Portraits(), ElementsAre("Maple: Rescued", "Bramble: 1/2", "Crumb: Lost", "Puddle: Lost",
                                         "Sorrel: Lost", "Thistle: Lost", "Hazel: Lost"));
    EXPECT_TRUE(Shows("Guest"));
    EXPECT_TRUE(Shows("1/7"));

    ASSERT_TRUE(Play("wait 0.5\n drag 400,0 -200,0\n wait 1.5\n tap Character3006/Avatar"));
    EXPECT_EQ(GetLastViewedCharacterId(), 3006);
    EXPECT_EQ(Tiles(), "0000--");
    EXPECT_TRUE(Shows("Levels 45, 47, 51, 55"));
    EXPECT_EQ(CharacterProgress::Of(Panda).Availability, "Level 1");
    EXPECT_TRUE(Shows("20 diamonds"));
    EXPECT_TRUE(Shows("Hazel's power play:\nEvery daub is worth double"));
    EXPECT_TRUE(HasPicture("icon-firefly")) << "of the power play";
    EXPECT_TRUE(HasPicture("panda-happy")) << "in the team";
}

TEST_F(CollectionWindowTest, PopupGroupsCharactersByPowerPlay) {
    ASSERT_TRUE(TapOn("ButtonPowerPlays"));
    EXPECT_THAT(Portraits(), testing::AllOf(testing::SizeIs(6), testing::Contains("Bramble: 1 / 2 items")));
    EXPECT_TRUE(Shows("1 / 6"));
    ASSERT_TRUE(TapOn("TabPassive"));
    EXPECT_THAT(Portraits(), ElementsAre("Puddle: 0 / 2 items"));

    ASSERT_TRUE(TapOn("Character3003/Avatar"));
    EXPECT_FALSE(Top<PopupCharacterCollection>()->ButtonClose->IsActive());
    ASSERT_TRUE(TapOn("ButtonInfo"));
    EXPECT_TRUE(Shows("Puddle sings"));  // though the character is lost
    ASSERT_TRUE(Play("tap ButtonBack\n tap ButtonBack"));
    EXPECT_EQ(Portraits().size(), 6U);
    EXPECT_TRUE(TapOn("ButtonClose"));
}

TEST_F(CollectionWindowTest, ScreenHidesTheStoryUntilTheRescue) {
    ASSERT_TRUE(Play("tap ButtonCollection\n wait 0.5\n tap Character3002/Avatar\n tap ButtonInfo"));
    EXPECT_TRUE(Shows("Crumb was last seen in level 6"));
    EXPECT_FALSE(Shows("Crumb knows"));
    EXPECT_TRUE(HasPicture("figure-mouse-sad"));
    ASSERT_TRUE(Play("tap ButtonBack\n tap ButtonBack\n tap Character3001/Avatar\n tap ButtonInfo"));
    EXPECT_TRUE(Shows("Bramble was last seen")) << "found, but not rescued";
    ASSERT_TRUE(Play("tap ButtonBack\n tap ButtonBack\n tap Character3000/Avatar\n tap ButtonInfo"));
    EXPECT_TRUE(Shows("Maple lights the lanterns") && HasPicture("figure-panda-happy"));
}

TEST_F(CollectionWindowTest, BackRestoresEachViewThenCloses) {
    ASSERT_TRUE(
        Play("tap ButtonCollection\n wait 0.5\n tap Character3001/Avatar\n tap ButtonInfo\n tap ButtonBack"));
    EXPECT_EQ(Title(), "Progress");
    ASSERT_TRUE(TapOn("ButtonBack"));  // this button pushes the list again

    CollectionWindow& window = *Top<CollectionWindow>();
    for (const char* const title : {"Progress", "Animals"}) {
        window.Back();
        EXPECT_EQ(Title(), title);
        EXPECT_EQ(Shown<UIScreen>().size(), 2U);  // the window and one view
    }
    window.Back();
    EXPECT_FALSE(window.IsPushed());

    BingoPopup::ShowCollectionWheel(Panda);
    window.Back();
    EXPECT_FALSE(window.IsPushed()) << "no view is left of the last visit";
}

TEST_F(CollectionWindowTest, ProgressRefreshesAfterAPopup) {
    ASSERT_TRUE(Play("tap ButtonCollection\n wait 0.5\n tap Character3001/Avatar"));
    EXPECT_EQ(Tiles(), "03----");
    EXPECT_TRUE(Top<CollectionWindow>()->CharacterProgress->ButtonSpin->IsActive());

    ASSERT_TRUE(TapOn("diamondStoreButton") && WaitFor<PopupStore>());
    Give({{Blanket, 1}, {BnItemDefId::AccessWheel, 0}});
    PressBack();
    ASSERT_TRUE(Play("wait ButtonInfo"));
    EXPECT_EQ(Tiles(), "13----");
    EXPECT_FALSE(Top<CollectionWindow>()->CharacterProgress->ButtonSpin->IsActive());
    ASSERT_TRUE(TapOn("Popup_Collection/diamondStoreButton")) << "the store had taken the bar";
    ASSERT_TRUE(WaitFor<PopupStore>());
    PressBack();
    ASSERT_TRUE(TapOn("ButtonBack"));
    EXPECT_THAT(Portraits(), testing::Contains("Bramble: 2/2"));
}

TEST_F(CollectionWindowTest, AfterTheRescueItemsAreGifts) {
    for (const auto& [avatar, isHome] :
         {std::pair("Character3001", false), std::pair("Character3000", true)}) {
        ASSERT_TRUE(
            Play(fmt::format("tap ButtonCollection\n wait 0.5\n tap {}/Avatar\n wait ButtonInfo", avatar)));
        EXPECT_EQ(Shows("Rescue reward"), !isHome);
        ASSERT_TRUE(Play("tap Items/CollectionItem\n wait buttonBuyItem"));
        EXPECT_EQ(Shows("A spare one is a gift for a friend."), isHome);
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(CollectionWindowTest, OnlyItsOwnUnlockOpensTheScreen) {
    for (const std::int64_t item : {BnItemDefId::AccessWheel, BnItemDefId::AccessProfile}) {
        BingoPopup::Show<PopupUnlockAccess>([&](PopupUnlockAccess& popup) { popup.Init(item); });
        ASSERT_TRUE(TapOn("ButtonContinue"));
        EXPECT_EQ(bool(Top<CollectionDisplayController>()), item == BnItemDefId::AccessProfile);
    }
    EXPECT_EQ(Title(), "Animals");
}

TEST_F(CollectionWindowTest, PickerLeadsToTheWheelAndThenToProgress) {
    BingoPopup::ShowCollection().ShowCharacterSpin();
    ASSERT_TRUE(WaitFor<CollectionDisplayController>());
    EXPECT_EQ(Portraits().size(), 7U);
    EXPECT_TRUE(Shows("Red panda"));  // in the side panel, until another character is viewed

    ASSERT_TRUE(Play("tap Character3002/Avatar\n wait SpinButton"));  // still lost
    EXPECT_EQ(Tiles(), "00----");
    EXPECT_FALSE(Shows("Guest"));
    ASSERT_TRUE(TapOn("WheelInfo/CharacterAvatar"));
    EXPECT_EQ(Title(), "Progress");
    EXPECT_TRUE(Shows("Guest"));
}

TEST_F(CollectionWindowTest, WindowsShareNoTilesOrFigures) {
    for (const char* const opener :
         {"ButtonCollection", "ButtonPowerPlays", "ButtonCollection", "ButtonPowerPlays"}) {
        SCOPED_TRACE(opener);
        ASSERT_TRUE(TapOn(opener));
        ASSERT_TRUE(TapOn("Character3001/Avatar"));
        ASSERT_TRUE(TapOn("Items/CollectionItem"));
        ASSERT_TRUE(WaitFor<PopupCollectionItem>());
        ASSERT_TRUE(Play("back\n wait ButtonInfo"));
        EXPECT_EQ(Tiles(), "03----");
        ASSERT_TRUE(TapOn("ButtonInfo"));
        EXPECT_EQ(Shown<CharacterDisplay>().size(), 1U);

        ASSERT_TRUE(Play("tap ButtonBack\n tap ButtonSpin\n wait SpinButton"));
        EXPECT_EQ(bool(Top<PopupCharacterWheel>()), opener == std::string("ButtonPowerPlays"));
        EXPECT_EQ(Tiles(), "03----");
        EXPECT_LE(Shown<CharacterDisplay>().size(), 1U);
        PressBack();
    }
}

}  // namespace bingo
