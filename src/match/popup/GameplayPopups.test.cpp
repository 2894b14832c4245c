#include "match/popup/GameplayPopups.h"

#include "match/MatchTest.h"
#include "match/popup/PopupTest.h"

namespace bingo {

TEST_F(PopupTest, GoalIsShownBeforeTheMatch) {
    BnMatchTuningDto tuning = PlainTuning();
    tuning.Requirements = {{BnRequirementType::BingoPattern, "", 2}};
    tuning.BingoPattern = {0, 9};
    Match.Begin({.CardNumber = 2}, tuning);
    const auto& popup = BingoPopup::Show<PopupGameplayObjectives>();
    EXPECT_EQ(popup.LabelTitle->Caption, "Get 2 patterns");
    EXPECT_EQ(popup.LabelScore->Caption, "Score 1,000 points");
    for (int i = 0; i < BingoCard::NumberSquares; ++i)
        EXPECT_EQ(popup.Patterns->ItemParent[i]->Image == popup.Patterns->ImagePattern, i == 0 || i == 9);
}

TEST_F(PopupTest, EndTellsWhetherTheRoomIsWon) {
    for (const auto& [isWon, title, face] :
         {std::tuple(true, "Well done!", "IMG_PippetEcstatic"), {false, "Match over!", "IMG_PippetSad"}}) {
        const auto& popup =
            BingoPopup::Show<PopupGameplayFinish>([isWon](auto& popup) { popup.Init(isWon); });
        EXPECT_EQ(popup.LabelTitle->Caption, title);
        EXPECT_EQ(popup.Pippet->ImagePippet->Image, face);
    }
}

}  // namespace bingo
