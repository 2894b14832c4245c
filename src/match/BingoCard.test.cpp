#include "match/BingoCard.h"

#include <gmock/gmock.h>

#include <set>

#include "match/MatchTest.h"

namespace bingo {
namespace {

using testing::ElementsAre;

int MaskOf(const std::vector<int>& patterns) {
    int mask = 0;
    for (const int pattern : patterns)
        mask |= BingoPatterns::Standard[pattern];
    return mask;
}

}  // namespace

TEST(BingoCard, ColumnsHoldOnlyTheirOwnNumbers) {
    SyncRandom random(5, 6);
    BingoCard card;
    card.Populate({}, {}, random);
    card.Populate(std::array{12}, {}, random);  // cards are reused in later matches

    for (int column = 0; column < BingoCard::NumberColumns; ++column) {
        std::set<int> numbers;
        for (int row = 0; row < BingoCard::NumberRows; ++row)
            if (const int value = card.GetSquare(column, row).GetValue())
                numbers.insert(value);
        EXPECT_EQ(numbers.size(), column == 2 ? 4 : 5);
        EXPECT_GT(*numbers.begin(), column * 15);
        EXPECT_LE(*numbers.rbegin(), column * 15 + 15);
    }
    int found = 0;
    for (int value = -1; value <= 76; ++value)
        if (const BingoSquare* const square = card.GetSquareByValue(value)) {
            EXPECT_EQ(square->GetValue(), value);
            ++found;
        }
    EXPECT_EQ(found, 24);
    EXPECT_TRUE(card.Squares[12].HasStatesAll(BingoSquareState::DaubedFree));
    EXPECT_EQ(card.BingoBitmask, 1 << 12);
}

// Calls bingo repeatedly, each time with the given patterns complete.
TEST(BingoCard, PatternsThatShareSquaresMakeCombos) {
    struct Call {
        std::vector<int> Complete;
        int BingoCount;
        int ComboCount;
    };
    const struct {
        const char* Name;
        std::vector<Call> Calls;
    } cases[] = {
        {"row, then a column through it", {{{0}, 1, 1}, {{0, 5}, 1, 2}, {{0, 5}, 0, 0}}},
        {"two rows at once", {{{0, 1}, 2, 1}}},
        {"row and column at once", {{{0, 5}, 2, 2}}},
        {"two rows, joined by a column", {{{0, 1}, 2, 1}, {{0, 1, 6}, 1, 3}}},
        {"all at once", {{{0, 1, 2, 3, 4}, 13, 13}, {{0, 1, 2, 3, 4}, 0, 0}}},
    };
    BingoCard card;  // the next match reuses it
    for (const auto& [name, calls] : cases) {
        SCOPED_TRACE(name);
        SyncRandom random(1, 1);
        card.Populate({}, {}, random);
        int bingoCount = 0;
        for (const Call& call : calls) {
            card.BingoBitmask = MaskOf(call.Complete);
            SCOPED_TRACE(DebugLogBingoBitmask("daubed", card.BingoBitmask));
            EXPECT_EQ(card.HasUncalledBingo(), call.BingoCount > 0);
            const BingoCallReport report = card.CallBingo();
            EXPECT_EQ(report.BingoCount, call.BingoCount);
            EXPECT_EQ(report.ComboCount, call.ComboCount);
            EXPECT_EQ(card.BingoCountTotal, bingoCount += call.BingoCount);
        }
    }
}

TEST(BingoCard, RoomPatternReplacesTheStandardOnes) {
    SyncRandom random(1, 1);
    BingoCard card;
    card.Populate({}, std::array{0, 4, 20, 24}, random);
    card.BingoBitmask = MaskOf({0, 1});
    EXPECT_FALSE(card.CallBingo().HasBingo());

    card.BingoBitmask = GetPatternBitmask({0, 4, 20, 24});
    EXPECT_EQ(card.GetAllBingos(), 1);
    const BingoCallReport report = card.CallBingo();
    EXPECT_EQ(report.BingoCount, 1);
    EXPECT_EQ(report.Squares, card.BingoBitmask);
    EXPECT_TRUE(card.Squares[24].HasStatesAll(BingoSquareState::HasBingo | BingoSquareState::HasPattern));
    EXPECT_FALSE(card.CallBingo().HasBingo());
}

TEST(BingoCard, SquareCyclesThroughUnusedNumbers) {
    TestMatch match;
    BingoCard& card = match->Cards[0];
    BingoSquare& square = card.Squares[0];
    match->BallHopper.EnqueuePresetBallBingo(square.GetValue());
    match->PullBall();
    std::set<int> numbers;
    for (int i = 0; i < 11; ++i) {  // ten numbers are unused, then the first one comes back
        EXPECT_EQ(card.GetSquareByValue(square.GetValue()), &square);
        numbers.insert(square.GetValue());
        EXPECT_TRUE(card.SetNewValueOnSquareIfAvailable(square, match->BallHopper));
        EXPECT_EQ(square.HasStatesAny(BingoSquareState::HasCalledBall),
                  match->BallHopper.IsBallCalled(square.GetValue()));
    }
    EXPECT_EQ(numbers.size(), 11);
    EXPECT_TRUE(numbers.contains(square.GetValue()));

    // A free square has no number to give back to its column.
    TestMatchOptions options;
    options.Tuning.DaubPattern = {0, 1, 2, 3, 4};
    match.SetUp(options);
    for (int i = 0; i < 15; ++i)
        EXPECT_TRUE(card.SetNewValueOnSquareIfAvailable(card.Squares[i % 5], match->BallHopper));
    for (int i = 0; i < 5; ++i)
        EXPECT_GE(card.Squares[i].GetValue(), 1);
}

TEST(BingoCard, SelectsOneTypeAtATime) {
    SyncRandom random(1, 1);
    BingoCard card;
    card.Populate({}, {}, random);
    card.SetSelectionState(BingoCardSelection::Column, true);
    card.SetSelectionState(BingoCardSelection::Row, 2, true);
    EXPECT_THAT(card.SelectionColumns, ElementsAre(false, false, false, false, false));
    EXPECT_THAT(card.SelectionRows, ElementsAre(false, false, true, false, false));
    EXPECT_TRUE(card.IsSelecting);

    card.Populate({}, {}, random);  // a new match ends the selection
    EXPECT_FALSE(card.IsSelecting);
    EXPECT_THAT(card.SelectionRows, ElementsAre(false, false, false, false, false));
}

}  // namespace bingo
