#include "match/BingoCard.h"

#include <algorithm>

#include "match/BallHopper.h"

namespace bingo {

BingoCard::BingoCard() {
    for (int i = 0; i < NumberSquares; ++i) {
        Squares[i].Card = this;
        Squares[i].CardSquareIndex = i;
    }
}

void BingoCard::Populate(std::span<const int> daubPattern, std::span<const int> bingoPattern,
                         IRandom& random) {
    _squaresByValue.fill(nullptr);
    _combos.clear();
    DaubedBitmask = BingoBitmask = _pattern = 0;
    BingoedPatterns = BingoCountTotal = ComboCountTotal = 0;
    IsSelecting = IsCardSelectable = false;
    SelectionType = BingoCardSelection::Square;
    SelectionRows.fill(false);
    SelectionColumns.fill(false);
    Display->UpdateSelection(*this);

    for (BingoSquare& square : Squares)
        square.Reset();
    for (const int index : daubPattern) {
        Squares[index].SetStates(BingoSquareState::DaubedFree);
        DaubedBitmask |= 1 << index;
        BingoBitmask |= 1 << index;
    }

    ShuffleNumbers(random);
    for (BingoSquare& square : Squares)
        if (!square.HasStatesAny(BingoSquareState::DaubedFree))
            square.SetValue(TakeNumber(square.GetColumn()));

    for (const int index : bingoPattern) {
        Squares[index].SetStates(BingoSquareState::HasPattern);
        _pattern |= 1 << index;
    }
}

// Draws once for each number, even for the last one of a column: the cards of a seed depend on it.
void BingoCard::ShuffleNumbers(IRandom& random) {
    for (int column = NumberColumns - 1; column >= 0; --column) {
        std::array<int, BingoDefines::BallNumberColumn> left;
        std::ranges::generate(
            left, [ball = (column + 1) * BingoDefines::BallNumberColumn]() mutable { return ball--; });
        _numbers[column].clear();
        for (auto end = left.end(); end != left.begin(); --end) {
            const auto drawn = left.begin() + random.Range(0, static_cast<int>(end - left.begin()));
            _numbers[column].push_back(*drawn);
            std::copy(drawn + 1, end, drawn);
        }
    }
}

int BingoCard::TakeNumber(int column) {
    std::vector<int>& numbers = _numbers[column];
    const int number = numbers.front();
    numbers.erase(numbers.begin());
    return number;
}

bool BingoCard::IsValidCoordinates(int column, int row) {
    return column >= 0 && column < NumberColumns && row >= 0 && row < NumberRows;
}

BingoSquare* BingoCard::GetSquareByValue(int ballValue) {
    return IsBall(ballValue) ? _squaresByValue[ballValue] : nullptr;
}

void BingoCard::ReassignSquareByValue(BingoSquare& square, int valuePrevious) {
    _squaresByValue[valuePrevious] = nullptr;
    _squaresByValue[square.GetValue()] = &square;
}

void BingoCard::SetBallValueCalled(int ballValue) {
    if (BingoSquare* const square = GetSquareByValue(ballValue))
        square->SetStates(BingoSquareState::HasCalledBall);
}

bool BingoCard::SetNewValueOnSquareIfAvailable(BingoSquare& square, const BallHopper& hopper) {
    if (!HasUnassignedNumberForSquare(square))
        return false;

    const int column = square.GetColumn();
    const int number = TakeNumber(column);
    if (square.GetValue() != 0)
        _numbers[column].push_back(square.GetValue());
    square.SetValue(number);
    square.UnsetStates(BingoSquareState::HasCalledBall);
    if (hopper.IsBallCalled(number))
        square.SetStates(BingoSquareState::HasCalledBall);
    return true;
}

void BingoCard::RemoveDaub(BingoSquare& square, int states) {
    square.UnsetStates(states);
    DaubedBitmask &= ~(1 << square.CardSquareIndex);
    BingoBitmask &= ~(1 << square.CardSquareIndex);
}

std::span<const int> BingoCard::GetValidBingoBitmasks() const {
    return HasPattern() ? std::span<const int>(&_pattern, 1) : BingoPatterns::Standard;
}

int BingoCard::GetAllBingos() const {
    return static_cast<int>(std::ranges::count_if(
        GetValidBingoBitmasks(), [this](int pattern) { return (BingoBitmask & pattern) == pattern; }));
}

// Returns the bits of the complete patterns that have not been won.
int BingoCard::GetNewPatterns() const {
    int patterns = 0;
    int bit = 1;
    for (const int pattern : GetValidBingoBitmasks()) {
        if ((BingoBitmask & pattern) == pattern)
            patterns |= bit;
        bit <<= 1;
    }
    return patterns & ~BingoedPatterns;
}

BingoCallReport BingoCard::CallBingo() {
    BingoCallReport report{.Patterns = GetNewPatterns()};
    if (report.Patterns == 0)
        return report;

    for (int index = 0; const int pattern : GetValidBingoBitmasks()) {
        if ((report.Patterns >> index++ & 1) == 0)
            continue;
        Combo combo{pattern, 1};
        std::erase_if(_combos, [&](const Combo& earlier) {
            const bool isJoined = (earlier.Squares & pattern) != 0;
            if (isJoined)
                combo = {combo.Squares | earlier.Squares,
                         std::min(combo.Count + earlier.Count, BingoDefines::FullCardComboCount)};
            return isJoined;
        });
        _combos.push_back(combo);
        report.Squares |= pattern;
        report.ComboCount = std::max(report.ComboCount, combo.Count);
        ++report.BingoCount;
    }

    BingoedPatterns |= report.Patterns;
    BingoCountTotal += report.BingoCount;
    ComboCountTotal = report.ComboCount;
    for (BingoSquare& square : Squares) {
        if ((report.Squares >> square.CardSquareIndex & 1) == 0)
            continue;
        square.SetComboCount(report.ComboCount);
        square.SetStates(BingoSquareState::HasBingo);
    }
    return report;
}

void BingoCard::CopyBingos(const BingoCard& from) {
    DaubedBitmask = from.DaubedBitmask;
    BingoBitmask = from.BingoBitmask;
    BingoCountTotal = from.BingoCountTotal;
    ComboCountTotal = from.ComboCountTotal;
    if (!HasPattern())
        BingoedPatterns = from.BingoedPatterns;  // but not the combos, which each card builds itself
}

void BingoCard::SetSelectionState(BingoCardSelection type, bool isActive) {
    if (isActive && type != SelectionType)
        UnsetSelectionState();
    SelectionType = isActive ? type : BingoCardSelection::Square;
    IsSelecting = isActive;
    switch (type) {
        case BingoCardSelection::Square:
            for (BingoSquare& square : Squares)
                square.SetSelection(isActive);
            break;
        case BingoCardSelection::Row:
            SelectionRows.fill(isActive);
            break;
        case BingoCardSelection::Column:
            SelectionColumns.fill(isActive);
            break;
        case BingoCardSelection::Card:
            IsCardSelectable = isActive;
            break;
    }
    Display->UpdateSelection(*this);
}

void BingoCard::SetSelectionState(BingoCardSelection type, int index, bool isActive) {
    if (isActive && type != SelectionType)
        UnsetSelectionState();
    SelectionType = type;
    IsSelecting = isActive;
    switch (type) {
        case BingoCardSelection::Square:
            Squares.at(index).SetSelection(isActive);
            break;
        case BingoCardSelection::Row:
            SelectionRows.at(index) = isActive;
            break;
        case BingoCardSelection::Column:
            SelectionColumns.at(index) = isActive;
            break;
        case BingoCardSelection::Card:
            break;
    }
    Display->UpdateSelection(*this);
}

std::vector<BingoSquare*> CreateValidSquaresList(std::span<BingoCard> cards, int excludeStates) {
    std::vector<BingoSquare*> squares;
    for (BingoCard& card : cards)
        for (BingoSquare& square : card.Squares)
            if (!square.HasStatesAny(excludeStates))
                squares.push_back(&square);
    return squares;
}

}  // namespace bingo
