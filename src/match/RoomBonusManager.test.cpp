#include "match/RoomBonusManager.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "match/MatchTest.h"

namespace bingo {

class RoomBonusTest : public testing::Test {
  public:
    void HandleRequirementAdd(const OnRequirementAdd& requirement) {
        Requirements += fmt::format("{} {}, ", requirement.Type, requirement.AddTo);
    }

  protected:
    RoomBonusTest() { Match.Bus.AddListener<OnRequirementAdd>({this, &RoomBonusTest::HandleRequirementAdd}); }

    TestMatch Match{{.Cards = 3}};
    BingoSquare& Square = Match->Cards[0].Squares[3];
    std::string Requirements;
};

TEST_F(RoomBonusTest, CollectingABonusAppliesItsEffect) {
    const struct {
        int Bonus;
        const char* Requirements;
        int ItemDefId;
    } cases[] = {
        {RoomBonus::SCORE, "BonusSquare 1, EarnCoins 1, Score 7, ", 0},
        {RoomBonus::SPINS, "BonusSquare 1, EarnSpins 1, ", BnItemDefId::SPIN},
        {RoomBonus::HEAT, "BonusSquare 1, EarnHeat 1, Joy 7, ", 0},
        {RoomBonus::TREATS, "BonusSquare 1, EarnTreats 1, ", BnItemDefId::TREATS},
        {RoomBonus::DIAMOND_BAG, "BonusSquare 1, EarnDiamonds 7, ", BnItemDefId::SOFT_CURRENCY},
        {RoomBonus::DAUB_SINGLE, "BonusSquare 1, ", 0},
        {999, "BonusSquare 1, ", 0},
    };
    for (const auto& [bonus, requirements, itemDefId] : cases) {
        Requirements.clear();
        Match.Inventory.Quantities.clear();
        Square.SetBonus(BingoSquareBonus{bonus, 7});
        Match->RoomBonusManager.CollectSquareBonus(Square);
        EXPECT_EQ(Requirements, requirements);
        EXPECT_EQ(Match.Inventory.Quantities[itemDefId], itemDefId ? 7 : 0) << bonus;
        EXPECT_FALSE(Square.HasStatesAny(BingoSquareState::HasBonus));
    }
    EXPECT_EQ(Match->BingoGameStatsHandler.ScoreTotal(), 7);
}

TEST_F(RoomBonusTest, GiftIsSpinsTreatsOrDiamonds) {
    for (int i = 0; i < 300; ++i) {
        Square.SetBonus(BingoSquareBonus{RoomBonus::GIFT, 50});
        Match->RoomBonusManager.CollectSquareBonus(Square);
    }
    std::int64_t sum = 0;
    for (const std::int64_t itemDefId :
         {BnItemDefId::SPIN, BnItemDefId::SOFT_CURRENCY, BnItemDefId::TREATS}) {
        EXPECT_GT(Match.Inventory.Quantities[itemDefId], 50);
        sum += Match.Inventory.Quantities[itemDefId];
    }
    EXPECT_EQ(sum, 300);
}

TEST_F(RoomBonusTest, DoubleDaubBallDaubsEachCardTwice) {
    Match->BallHopper.EnqueuePresetBallBonus(RoomBonus::DAUB_DOUBLE, 0);
    Match.Step();
    Requirements.clear();
    for (int taps = 0; taps < 3; ++taps)
        Match->TapBall(1);
    EXPECT_EQ(Requirements, "FlipperBall 1, FlipperBallDoubleDaub 1, ");
    Match.PlayFor(1.3);
    for (const BingoCard& card : Match->Cards)
        EXPECT_EQ(std::ranges::count_if(card.Squares,
                                        [](const BingoSquare& square) {
                                            return square.HasStatesAll(BingoSquareState::DaubedFree |
                                                                       BingoSquareState::DaubedCorrectly);
                                        }),
                  2);
}

// The square may have changed while the icon was in flight.
TEST_F(RoomBonusTest, IconsCheckTheSquareOnLanding) {
    BingoSquare& daubed = Match->Cards[1].Squares[0];
    Match->FlyconTools.CreateFlyconDaub({}, Square);
    Match->FlyconTools.CreateFlyconDaub({}, Square);
    Match->FlyconTools.CreateFlyconBonus({}, daubed, {RoomBonus::SPINS, 5});
    Match->FlyconTools.CreateFlyconBonus({}, Match->Cards[2].Squares[0], {RoomBonus::SPINS, 5});
    Match->DaubingTool.Daub(daubed, true);
    Match.PlayFor(1);
    EXPECT_EQ(Match->BingoGameStatsHandler.ScoreTotal(), 20);  // each square was daubed once
    EXPECT_EQ(Match.Inventory.Quantities[8], 5);  // collected at once, since the square was daubed
    EXPECT_TRUE(Match->Cards[2].Squares[0].GetBonus());
}

TEST_F(RoomBonusTest, MysteryBallsTargetUncalledNumbers) {
    Match.PlayFor(150);
    const std::vector<BingoSquare*> squares =
        Match->FlyconTools.GetSquareList(FlyconTools::ExcludeForDaub, 25);
    EXPECT_FALSE(squares.empty());
    for (const BingoSquare* const square : squares)
        EXPECT_FALSE(Match->BallHopper.IsBallCalled(square->GetValue())) << square->ToString();
    EXPECT_EQ(Match->FlyconTools.GetSquareListTotal(FlyconTools::ExcludeForDaub, 99).size(), 75);

    const std::string random = Match->GameRandom.ToString();
    EXPECT_TRUE(Match->FlyconTools.GetSquareListTotal(0, 0).empty());
    EXPECT_EQ(Match->GameRandom.ToString(), random);
}

TEST_F(RoomBonusTest, FreeSquaresDrawNoBonus) {
    TestMatchOptions options;
    options.Tuning.BonusCard = {{1, RoomBonus::SPINS, 1}};
    Match.SetUp(options);
    const BingoCard& card = Match->Cards[0];
    EXPECT_TRUE(
        std::ranges::all_of(card.Squares, [](const BingoSquare& s) { return s.GetBonus().has_value(); }));

    options.Tuning.DaubPattern = {0, 12};
    Match.SetUp(options);
    EXPECT_FALSE(card.Squares[0].GetBonus() || card.Squares[12].GetBonus());
    SyncRandom random(1, 1001);
    for (int draws = 0; draws < 75 + 23; ++draws)
        random.Next();
    EXPECT_EQ(Match->PlayerRandom.ToString(), random.ToString());
}

}  // namespace bingo
