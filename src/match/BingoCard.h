#pragma once
#include <array>
#include <span>
#include <vector>

#include "foundation/Random.h"
#include "foundation/fields/Fields.h"
#include "match/BingoDefines.h"
#include "match/BingoPatterns.h"
#include "match/BingoSquare.h"
#include "match/SilentMatchView.h"

namespace bingo {

class BallHopper;

// What a call of bingo has won on a card.
struct BingoCallReport {
    int BingoCount = 0;
    int ComboCount = 0;  // patterns in the largest combo that it made, with those won before
    int Patterns = 0;    // bit p stands for the card's GetValidBingoBitmasks()[p]
    int Squares = 0;     // of all patterns that it won
    int Score = 0;

    bool HasBingo() const { return BingoCount > 0; }
};

// What a tap on a card chooses, while a power play or the tutorial waits for a choice.
ENUM(BingoCardSelection, Square, Row, Column, Card)

class BingoCard {
  public:
    static constexpr int NumberColumns = BingoDefines::CardNumberColumn;
    static constexpr int NumberRows = BingoDefines::CardNumberRow;
    static constexpr int NumberSquares = BingoDefines::CardNumberSquares;

    BingoCard();
    BingoCard(const BingoCard&) = delete;

    int Id = 0;  // its place among the cards of the match
    IBingoCardDisplay* Display = &SilentCard;
    std::array<BingoSquare, NumberSquares> Squares;

    // Numbers for all squares but those that are free from the start. A room can have a pattern of its own;
    // without one all the usual patterns win.
    void Populate(std::span<const int> daubPattern, std::span<const int> bingoPattern, IRandom& random);

    static bool IsValidCoordinates(int column, int row);
    static int GetSquareIndex(int column, int row) { return row + column * NumberRows; }
    BingoSquare& GetSquare(int column, int row) { return Squares[GetSquareIndex(column, row)]; }
    BingoSquare* GetSquareByValue(int ballValue);  // null when the card lacks the number

    void SetBallValueCalled(int ballValue);

    // Another number of its column, if one is left.
    bool SetNewValueOnSquareIfAvailable(BingoSquare& square, const BallHopper& hopper);
    bool HasUnassignedNumberForSquare(const BingoSquare& square) const {
        return !_numbers[square.GetColumn()].empty();
    }

    // Sets of squares, as in BingoPatterns.
    int DaubedBitmask = 0;  // in whatever way
    int BingoBitmask = 0;   // those that count for bingos
    void RemoveDaub(BingoSquare& square, int states);

    // Bingos
    bool HasPattern() const { return _pattern != 0; }
    std::span<const int> GetValidBingoBitmasks() const;
    int GetAllBingos() const;  // complete patterns, won or not
    bool HasUncalledBingo() const { return GetNewPatterns() != 0; }
    BingoCallReport CallBingo();             // each pattern is won only once
    void CopyBingos(const BingoCard& from);  // with its daubs; the room's own pattern can be won once more

    int BingoedPatterns = 0;  // won so far, as in BingoCallReport
    int BingoCountTotal = 0;
    int ComboCountTotal = 0;  // of the latest call

    // What the player may choose. While he may, there is no bingo button.
    void SetSelectionState(BingoCardSelection type, bool isActive);             // all of a kind
    void SetSelectionState(BingoCardSelection type, int index, bool isActive);  // one of them
    void UnsetSelectionState() { SetSelectionState(SelectionType, false); }
    BingoCardSelection SelectionType = BingoCardSelection::Square;
    bool IsSelecting = false;
    bool IsCardSelectable = false;
    std::array<bool, NumberRows> SelectionRows{};
    std::array<bool, NumberColumns> SelectionColumns{};

  private:
    friend class BingoSquare;
    void ReassignSquareByValue(BingoSquare& square, int valuePrevious);
    int GetNewPatterns() const;
    void ShuffleNumbers(IRandom& random);
    int TakeNumber(int column);

    int _pattern = 0;                                                          // the room's own
    std::array<BingoSquare*, BingoDefines::BallNumber + 1> _squaresByValue{};  // by ball
    std::array<std::vector<int>, NumberColumns> _numbers;  // still to be had, the next one first

    // Patterns that share squares, at once or one after another.
    struct Combo {
        int Squares;
        int Count;  // no more than a card has, though CopyBingos can have some of them won again
    };
    std::vector<Combo> _combos;
};

// The squares that have none of the states, card by card.
std::vector<BingoSquare*> CreateValidSquaresList(std::span<BingoCard> cards, int excludeStates);

}  // namespace bingo
