#pragma once
#include "match/behaviour/MatchNode.h"

namespace bingo {

inline SquareList GetColumn(BingoCard& card, int column) {
    SquareList squares = GetSquares(card);
    std::erase_if(squares, [column](const BingoSquare* square) { return square->GetColumn() != column; });
    return squares;
}
inline SquareList GetRow(BingoCard& card, int row) {
    SquareList squares = GetSquares(card);
    std::erase_if(squares, [row](const BingoSquare* square) { return square->GetRow() != row; });
    return squares;
}

}  // namespace bingo
