#pragma once
#include <limits>

namespace bingo {

// The fixed numbers of the game. A card is counted column by column: square 5 is the first of column I.
struct BingoDefines {
    static constexpr int CardNumberMax = 4;
    static constexpr int CardNumberColumn = 5;
    static constexpr int CardNumberRow = 5;
    static constexpr int CardNumberSquares = 25;

    static constexpr int BallNumber = 75;        // from 1
    static constexpr int BallNumberColumn = 15;  // B to 15, I to 30 and so on
    static constexpr const char* ColumnNames[] = {"B", "I", "N", "G", "O"};

    static constexpr int FullCardComboCount = 13;  // all patterns joined
};

constexpr bool IsBall(int ballValue) {
    return ballValue >= 1 && ballValue <= BingoDefines::BallNumber;
}
constexpr int GetColumnOfBall(int ballValue) {
    return (ballValue - 1) / BingoDefines::BallNumberColumn;
}
constexpr const char* GetColumnLetter(int ballValue) {
    return BingoDefines::ColumnNames[GetColumnOfBall(ballValue)];
}

// Cuts off the fraction, and what is beyond an int.
template <class Number>
constexpr int ToInt(Number value) {
    constexpr int Min = std::numeric_limits<int>::min();
    constexpr int Max = std::numeric_limits<int>::max();
    return value >= Number(Max) ? Max : value > Number(Min) ? static_cast<int>(value) : Min;
}

}  // namespace bingo
