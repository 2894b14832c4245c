#include "collection/CharacterTeamPanels.h"

#include <gmock/gmock.h>

#include "main/GameTest.h"
#include "main/Look.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "player/CharacterTeam.h"
#include "server/Services.h"

namespace bingo {

using testing::ElementsAre;

// The popup of room 9. The panda, badger and mouse are rescued, the rabbit is only found, and the panda is in
// the first slot.
class TeamTest : public GameTest {
  protected:
    void Begin(int slotCount) {
        Start({.Progress = 8});
        Server().Items.Change(UserId(), {{3001, 0, 1}, {3002, 0, 1}});
        Give({{BnItemDefId::TeamSlot, slotCount}, {3004, 1}});
        Team().Reset();
        Team().TrySetSelection(0, 3000);
        ASSERT_TRUE(OpenRoom(9));
    }
    static CharacterTeam& Team() { return *BingoService::CharacterTeam; }
    static PopupPreGameplay& Popup() { return *Top<PopupPreGameplay>(); }

    static std::vector<std::string> Row() {
        std::vector<std::string> seen;
        for (const Ref<TeamAvatar>& slot : Popup().CharacterController->Slots) {
            const CharacterAvatar& avatar = slot->Avatar();
            seen.push_back(avatar.ImageLocked->Object().IsActive() ? "locked"
                           : avatar.Parts->Object().IsActive()     ? avatar.Parts->ImageParts.front()->Image
                                                                   : "empty");
        }
        return seen;
    }
};

TEST_F(TeamTest, FillsASlotWithAFreeRescuedCharacter) {
    Begin(2);
    EXPECT_THAT(Row(), ElementsAre("panda-happy", "empty", "locked"));
    ASSERT_TRUE(TapOn("Slot3"));
    EXPECT_FALSE(Popup().PanelContentTeam->IsActive());

    // Neither can be chosen: the first character is in another slot, the second isn't rescued.
    ASSERT_TRUE(Play("tap Slot2\n tap Character3000\n tap Character3004"));
    EXPECT_TRUE(Find("Character3004").Find<CharacterAvatar>()->ImageLocked->Object().IsActive());
    EXPECT_THAT(Team().GetSelected(), ElementsAre(3000));
    EXPECT_FALSE(Game->Stage().Find("Character3003"));  // the frog helps without a slot

    ASSERT_TRUE(Play("tap Character3001\n tap Character3002"));
    EXPECT_TRUE(Shows("Makes a number of your choice come up sooner"));
    EXPECT_FALSE(Find("Character3001").Find<CharacterAvatar>()->ImageSelected->Object().IsActive());
    EXPECT_TRUE(Find("Character3002").Find<CharacterAvatar>()->ImageSelected->Object().IsActive());
    ASSERT_TRUE(TapOn("ButtonBack"));
    EXPECT_THAT(Row(), ElementsAre("panda-happy", "mouse-happy", "locked"));
    ASSERT_TRUE(Play("tap Slot1\n tap Character3001\n tap ButtonBack"));
    EXPECT_THAT(Row(), ElementsAre("badger-happy", "mouse-happy", "locked"));

    Restart();
    EXPECT_THAT(Team().GetSelected(), ElementsAre(3001, 3002));
}

TEST_F(TeamTest, TeamMayHaveAGap) {
    Begin(3);
    ASSERT_TRUE(Play("tap Slot3\n tap Character3001\n tap ButtonBack"));
    EXPECT_THAT(Row(), ElementsAre("panda-happy", "empty", "badger-happy"));
    ASSERT_TRUE(TapOn("CardSelectButton_2"));
    ASSERT_TRUE(WaitForFirstBall());

    std::vector<std::int64_t> owners;
    for (const PowerPlayMeterIcon& icon : BingoService::Game->PowerPlayMeter.Icons())
        owners.push_back(icon.CharacterId);
    EXPECT_THAT(owners, ElementsAre(3000, 3001, 0));
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

TEST_F(TeamTest, FurtherCharactersAreOnTheNextPage) {
    Begin(2);
    Popup().SelectionController->AvatarsPerPage = 2;
    ASSERT_TRUE(TapOn("Slot2"));
    EXPECT_TRUE(FindShownPlace(Game->Stage(), "PanelContentTeam/Dots"));
    ASSERT_TRUE(Play("wait 0.5\n drag 100,0 -300,0\n wait 1.5\n tap Character3002"));
    EXPECT_THAT(Team().GetSelected(), ElementsAre(3000, 3002));
}

TEST_F(TeamTest, EventCharactersKeepTheirSlot) {
    Begin(2);
    CharacterTeamEvent team(*BingoService::Inventory, *BingoService::CollectionItems,
                            *BingoService::Preferences);
    team.Setup({3005}, 2);
    std::vector<int> tapped;
    Popup().CharacterController->Init(team, [&](int slotIndex) { tapped.push_back(slotIndex); });
    EXPECT_THAT(Row(), ElementsAre("hedgehog-happy", "panda-happy", "locked"));
    ASSERT_TRUE(Play("tap Slot1\n tap Slot2\n tap Slot3"));
    EXPECT_THAT(tapped, ElementsAre(1));
}

TEST_F(TeamTest, PopupAlwaysOpensOnItsOverview) {
    Begin(2);
    ASSERT_TRUE(Play("tap Slot1\n back"));
    ASSERT_TRUE(OpenRoom(9));
    EXPECT_TRUE(Popup().PanelContentOverview->IsActive());
    EXPECT_FALSE(Popup().PanelContentTeam->IsActive());
}

}  // namespace bingo
