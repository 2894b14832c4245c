#include "match/BingoSquare.h"

#include <fmt/format.h>

#include <utility>

#include "match/BingoCard.h"

namespace bingo {

int BingoSquare::GetColumn() const {
    return CardSquareIndex / BingoCard::NumberRows;
}

int BingoSquare::GetRow() const {
    return CardSquareIndex % BingoCard::NumberRows;
}

BingoSquare::operator MatchPlace() const {
    return {MatchPlace::Square, Card->Id, CardSquareIndex};
}

std::string BingoSquare::ToString() const {
    return fmt::format("c{}:v{}:i{}", Card->Id, _value, CardSquareIndex);
}

void BingoSquare::SetStateBitmask(int states) {
    _states = states;
    UpdateArt();
}

void BingoSquare::SetSelection(bool isActive) {
    if (isActive)
        SetStates(BingoSquareState::HasSelection);
    else
        UnsetStates(BingoSquareState::HasSelection);
}

void BingoSquare::SetValue(int ballValue) {
    if (ballValue == _value)
        return;
    const int valuePrevious = std::exchange(_value, ballValue);
    Card->ReassignSquareByValue(*this, valuePrevious);
    UpdateArt();
}

void BingoSquare::SetBonus(std::optional<BingoSquareBonus> bonus) {
    _bonus = std::move(bonus);
    if (_bonus)
        SetStates(BingoSquareState::HasBonus);
    else
        UnsetStates(BingoSquareState::HasBonus);
}

void BingoSquare::SetComboCount(int comboCount) {
    _comboCount = comboCount;
    UpdateArt();
}

void BingoSquare::SetBlockerArt(std::string sprite) {
    _blockerArt = std::move(sprite);
    UpdateArt();
}

void BingoSquare::Reset() {
    _states = BingoSquareState::Tautology;
    _value = 0;
    _comboCount = 0;
    _bonus.reset();
    _blockerArt.clear();
    UpdateArt();
}

void BingoSquare::UpdateArt() {
    Card->Display->UpdateArt(*this);
}

}  // namespace bingo
