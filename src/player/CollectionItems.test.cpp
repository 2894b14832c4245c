#include "player/CollectionItems.h"

#include "player/CharactersTest.h"

namespace bingo {

TEST_F(CharactersTest, CountsFoundAndRescuedCharacters) {
    EXPECT_EQ(Characters->GetCharacterCountByCharacterState(CharacterState::Lost), 5);
    Own(3000, 0, 1);
    Own(3001, 1);
    Rescue({3003, 3002});
    EXPECT_EQ(Characters->GetCharacterIds(CharacterState::Lost), (Ids{3000, 3004}));
    EXPECT_EQ(Characters->GetCharacterIds(CharacterState::Found), Ids{3001});
    EXPECT_EQ(Characters->GetCharacterIds(CharacterState::Rescued), (Ids{3002, 3003}));
    EXPECT_EQ(Characters->GetCharacterCountByCharacterState(CharacterState::Lost), 2);
    EXPECT_EQ(Characters->GetCharacterCountByCharacterState(CharacterState::Rescued), 2);
}

TEST_F(CharactersTest, TheRescueListsWhatToCollect) {
    EXPECT_EQ(*Characters->GetMatchingCollectionItems(4000), (Ids{4005, 4000}));
    EXPECT_EQ(*Characters->GetCollectionItemsForCharacter(3002), Ids());
    EXPECT_EQ(Characters->GetMatchingCollectionItems(4001), nullptr);
    EXPECT_EQ(Characters->GetRescueRewardForCharacter(3001), 20);
    EXPECT_EQ(Characters->GetPurchaseItemTxIdForItemDef(4005), 10005);
    EXPECT_EQ(Characters->GetPurchaseItemTxIdForItemDef(4000), 0);
    Own(4005, 2);
    EXPECT_EQ(Characters->GetCollectedCount({4005, 4000}), 1);
}

TEST_F(CharactersTest, PassiveCharactersHaveTheirOwnTexts) {
    EXPECT_EQ(Characters->GetCharacterPowerPlayDescriptionKey(3002), "BN_PN_7");
    EXPECT_EQ(Characters->GetCharacterPowerPlayDescriptionKey(3000), "BN_Passive_3000");
    EXPECT_EQ(Characters->GetCharacterPowerPlayDescriptionKey(3004), "BN_Passive_3004");
}

}  // namespace bingo
