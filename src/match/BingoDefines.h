#pragma once
#include <limits>

namespace bingo {

// Constants of the game. Squares are numbered column by column: square 5 is the first of column I.
struct BingoDefines {
    static constexpr int CardNumberMax = 4;
    static constexpr int CardNumberColumn = 5;
    static constexpr int CardNumberRow = 5;
    static constexpr int CardNumberSquares = 25;

    static constexpr int BallNumber = 75;        // numbered from 1
    static constexpr int BallNumberColumn = 15;  // B has 1 to 15, I has 16 to 30, and so on
    static constexpr const char* ColumnNames[] = {"B", "I", "N", "G", "O"};

    static constexpr int FullCardComboCount = 13;  // all patterns in one combo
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

// Converts to int: drops the fraction and clamps to the range of int.
template <class Number>
constexpr int ToInt(Number value) {
    constexpr int Min = std::numeric_limits<int>::min();
    constexpr int Max = std::numeric_limits<int>::max();
    return value >= Number(Max) ? Max : value > Number(Min) ? static_cast<int>(value) : Min;
}

}  // namespace bingo
