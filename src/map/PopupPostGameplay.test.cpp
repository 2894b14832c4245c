#include "map/PopupPostGameplay.h"

#include <gmock/gmock.h>

#include "match/popup/PopupTest.h"

namespace bingo {

class PostGameplayTest : public PopupTest {
  protected:
    PostGameplayTest() {
        Response.Report = std::make_shared<BnMatchReportDto>(
            BnMatchReportDto{.Outcome = MatchOutcome::Win, .Score = 2600, .StarEarned = 2});
    }
    PopupPostGameplay& Open() {
        return BingoPopup::Show<PopupPostGameplay>([this](PopupPostGameplay& popup) {
            popup.Init(
                Response, [this] { Answer = "none"; }, [this] { Answer = "next"; },
                [this] { Answer = "again"; });
        });
    }
    void Win(const List<ItemDelta>& items, ItemTxResult result = ItemTxResult::Success) {
        Response.TxOutputReward = std::make_shared<ItemTxResponse::TxOutputDto>();
        Response.TxOutputReward->txInstanceOutputs = {{.itemDeltas = items, .result = result}};
    }
    std::string ShownRewards() {
        std::string shown;
        PopupPostGameplay& popup = Open();
        for (const Ref<ResultRewardItem>& item : popup.Rewards->Rows)
            if (item->Object().IsActive())
                shown += item->ImageIcon->Image + item->LabelCount->Caption + " ";
        popup.Close();
        return shown;
    }

    BnMatchReportResponse Response{.RoomId = 1};
    std::string Answer;
};

TEST_F(PostGameplayTest, ShowsRewardsButNotUnlocks) {
    EXPECT_EQ(ShownRewards(), "");
    constexpr auto Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS,
                   Spins = BnItemDefId::SPIN;
    const std::int64_t stars = InventoryTools::GetStarItemDefId(1);
    Win({{Diamonds, 0, 2},
         {BnItemDefId::AccessChallenges, 0, 1},
         {Treats, 0, -5},
         {stars, 0, 2},
         {3000, 0, 1},
         {Spins, 0, 1}});
    EXPECT_EQ(ShownRewards(), "diamond2 icon-clover ") << "nobody knows item 3000";
    Win({{Diamonds, 0, 1}, {Treats, 0, 2}, {Spins, 0, 3}, {Diamonds, 0, 4}, {Treats, 0, 5}});
    EXPECT_EQ(ShownRewards(), "diamond treat2 icon-clover3 diamond4 ");
    Win({{Diamonds, 0, 1}}, ItemTxResult::Failure_Unknown);
    EXPECT_EQ(ShownRewards(), "");

    Win({{Diamonds, 0, 1}});
    EXPECT_EQ(ShownRewards(), "diamond ");
    Response.Report->Outcome = MatchOutcome::Lose;
    Response.TxOutputReward = nullptr;
    EXPECT_EQ(ShownRewards(), "") << "after a defeat";
}

TEST_F(PostGameplayTest, StarsLandOneAfterTheOther) {
    PopupPostGameplay& popup = Open();
    std::string counts;
    for (int quarter = 0; quarter < 6; ++quarter, PlayFor(0.25))
        counts += std::to_string(std::ranges::count_if(popup.TrophyPanel->Stars, [](const auto& star) {
            return star->Object().FindChild("Full")->IsActive();
        }));
    EXPECT_EQ(counts, "001222");
    EXPECT_EQ(popup.LabelScore->Caption, "2,600");
    EXPECT_EQ(popup.LabelTitle->Caption, "Level 1");
    EXPECT_EQ(popup.Pippet->ImagePippet->Image, "IMG_PippetHappy");
}

TEST_F(PostGameplayTest, DefeatShowsWhatWasMissing) {
    Response.Report->Outcome = MatchOutcome::Lose;
    Response.Report->Requirements = {{.IsMet = false}};
    for (const auto& [score, mark] : {std::pair(1499, "UI_fail"), std::pair(1500, "UI_success")}) {
        Response.Report->Score = score;
        PopupPostGameplay& popup = Open();
        EXPECT_TRUE(popup.PanelFailure->IsActive() && !popup.PanelSuccess->IsActive());
        EXPECT_EQ(popup.Pippet->ImagePippet->Image, "IMG_PippetSad");
        EXPECT_EQ(popup.ObjectivePanel->LabelScore->Caption, "Score 1,500 points");
        EXPECT_EQ(popup.ObjectivePanel->checkmarkRuleA->Image, mark);
        EXPECT_EQ(popup.ObjectivePanel->checkmarkRuleB->Image, "UI_fail");
        EXPECT_TRUE(TapOn(popup, "ButtonClose"));
    }
}

TEST_F(PostGameplayTest, StoresTheNextRoom) {
    const struct {
        std::int64_t Room;
        const char* Button;
        const char* Answer;
        std::int64_t Next;
    } cases[] = {{1, "ButtonNext", "next", 2},
                 {3, "ButtonNext", "next", 3},  // the last one
                 {INT64_MAX, "ButtonNext", "next", 3},
                 {2, "ButtonAgain", "again", 2},
                 {2, "ButtonClose", "none", 0}};
    for (const auto& [room, button, answer, next] : cases) {
        Response.RoomId = room;
        EXPECT_TRUE(TapOn(Open(), button)) << button;
        EXPECT_EQ(Answer, answer);
        EXPECT_EQ(World(WorldStateKeys::ROOM_ID_NEXT), next);
    }
}

}  // namespace bingo
