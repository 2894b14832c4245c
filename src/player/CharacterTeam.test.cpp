#include "player/CharacterTeam.h"

#include "foundation/LogTest.h"
#include "player/CharactersTest.h"

namespace bingo {

using TeamTest = CharactersTest;

TEST_F(TeamTest, LoadsPlayableMembersThenFillsUp) {
    const LogTest log;
    Rescue({3000, 3001, 3003, 3004});
    Own(3002, 1);
    const struct {
        int Slots;
        const char *Before, *After;
    } cases[] = {
        {1, "[3003,3001]", "[3003]"},   {3, "[3003]", "[3003,3001]"}, {3, "[3002,3003]", "[3001,3003]"},
        {3, "[0,3003]", "[3001,3003]"}, {2, "[3000]", "[3001,3003]"}, {2, "[3003,", "[3001,3003]"},
        {2, "null", "[3001,3003]"},     {0, "[3001]", "[]"},          {2, "[3003,3003]", "[3003,3001]"},
    };
    for (const auto& [slots, before, after] : cases) {
        Own(BnItemDefId::TeamSlot, slots);
        Preferences->Set("user.SelectedCharacters", before);
        Team->Load();
        Team->Fill();
        Team->Save();
        EXPECT_EQ(Preferences->Get<Text>("user.SelectedCharacters"), after) << before;
    }
}

TEST_F(TeamTest, ChoicesKeepTheirSlots) {
    Rescue({3001, 3002});
    Own(BnItemDefId::TeamSlot, 2);
    EXPECT_FALSE(Team->TrySetSelection(2, 3001));
    EXPECT_FALSE(Team->TrySetSelection(-1, 3001));
    EXPECT_TRUE(Team->TrySetSelection(1, 3002));
    Team->Fill();
    EXPECT_EQ(Team->GetSelected(), (Ids{0, 3002}));
    EXPECT_EQ(Team->TryGetSelection(2), std::nullopt);
}

TEST_F(TeamTest, EventsPutRequiredCharactersFirst) {
    Rescue({3001, 3002, 3003});
    Own(BnItemDefId::TeamSlot, 5);
    CharacterTeamEvent team(*Inventory, *Characters, *Preferences);
    team.Setup({3003, 3007}, 1);
    EXPECT_EQ(team.GetSelected(), (Ids{3003, 0}));

    team.Setup({3002}, -1);
    EXPECT_EQ(Preferences->Get<Text>("user.SelectedCharactersEvent"), "[3002,3001,3003]");
    EXPECT_FALSE(team.IsSelectable(3002));
    EXPECT_TRUE(team.IsSelectionLocked(0));
    EXPECT_FALSE(team.IsSelectionLocked(1));
    EXPECT_TRUE(team.IsSlotLocked(3));
}

}  // namespace bingo
