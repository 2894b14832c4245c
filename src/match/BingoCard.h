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
    int ComboCount = 0;  // patterns in the largest combo of the call, including those won before
    int Patterns = 0;    // bit p stands for the card's GetValidBingoBitmasks()[p]
    int Squares = 0;     // all squares of the patterns won
    int Score = 0;

    bool HasBingo() const { return BingoCount > 0; }
};

// What a tap on a card selects, while a power play waits for a selection.
ENUM(BingoCardSelection, Square, Row, Column, Card)

class BingoCard {
  public:
    static constexpr int NumberColumns = BingoDefines::CardNumberColumn;
    static constexpr int NumberRows = BingoDefines::CardNumberRow;
    static constexpr int NumberSquares = BingoDefines::CardNumberSquares;

    BingoCard();
    BingoCard(const BingoCard&) = delete;

    int Id = 0;  // index among the cards of the match
    IBingoCardDisplay* Display = &SilentCard;
    std::array<BingoSquare, NumberSquares> Squares;

    // Sets up the card for a new match. The squares of daubPattern are free; all others get numbers. Only
    // bingoPattern wins; if it is empty, the standard patterns do.
    void Populate(std::span<const int> daubPattern, std::span<const int> bingoPattern, IRandom& random);

    static bool IsValidCoordinates(int column, int row);
    static int GetSquareIndex(int column, int row) { return row + column * NumberRows; }
    BingoSquare& GetSquare(int column, int row) { return Squares[GetSquareIndex(column, row)]; }
    BingoSquare* GetSquareByValue(int ballValue);  // null if the card lacks the number

    void SetBallValueCalled(int ballValue);

    // Gives the square another number of its column. Returns false if the column has none left.
    bool SetNewValueOnSquareIfAvailable(BingoSquare& square, const BallHopper& hopper);
    bool HasUnassignedNumberForSquare(const BingoSquare& square) const {
        return !_numbers[square.GetColumn()].empty();
    }

    // Bit masks of squares, as in BingoPatterns.h.
    int DaubedBitmask = 0;  // all daubs, even wrong ones
    int BingoBitmask = 0;   // daubs that count for bingos
    void RemoveDaub(BingoSquare& square, int states);

    // Bingos
    bool HasPattern() const { return _pattern != 0; }
    std::span<const int> GetValidBingoBitmasks() const;
    int GetAllBingos() const;  // complete patterns, won or not
    bool HasUncalledBingo() const { return GetNewPatterns() != 0; }
    BingoCallReport CallBingo();  // wins the complete patterns that aren't in BingoedPatterns
    // Copies the bit masks too, but not the squares. What is won there counts as won here, except for the
    // room's own pattern.
    void CopyBingos(const BingoCard& from);

    int BingoedPatterns = 0;  // won so far; bits as in BingoCallReport::Patterns
    int BingoCountTotal = 0;
    int ComboCountTotal = 0;  // largest combo of the latest call that won

    // What the player may select. A card has no bingo button while IsSelecting.
    void SetSelectionState(BingoCardSelection type, bool isActive);             // everything of a type
    void SetSelectionState(BingoCardSelection type, int index, bool isActive);  // one square, row or column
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

    int _pattern = 0;                                                          // the room's own pattern, or 0
    std::array<BingoSquare*, BingoDefines::BallNumber + 1> _squaresByValue{};  // by ball
    std::array<std::vector<int>, NumberColumns> _numbers;  // unused ones of each column, the next one first

    // Won patterns that are connected by shared squares, whether won at once or one after another.
    struct Combo {
        int Squares;
        int Count;  // at most FullCardComboCount, though CopyBingos lets patterns be won again
    };
    std::vector<Combo> _combos;
};

// Returns the squares with none of the given states, card by card.
std::vector<BingoSquare*> CreateValidSquaresList(std::span<BingoCard> cards, int excludeStates);

}  // namespace bingo
