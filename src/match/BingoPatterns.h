#pragma once
#include <array>
#include <initializer_list>

namespace bingo {

// Sets of squares are bit masks: bit n stands for square n.
constexpr int GetPatternBitmask(std::initializer_list<int> squares) {
    int mask = 0;
    for (const int square : squares)
        mask |= 1 << square;
    return mask;
}

struct BingoPatterns {
    static constexpr int FourCorners = 12;

    // What wins unless a room has a pattern of its own.
    static constexpr std::array<int, 13> Standard = {
        GetPatternBitmask({0, 5, 10, 15, 20}),  // rows, from the top
        GetPatternBitmask({1, 6, 11, 16, 21}),   GetPatternBitmask({2, 7, 12, 17, 22}),
        GetPatternBitmask({3, 8, 13, 18, 23}),   GetPatternBitmask({4, 9, 14, 19, 24}),
        GetPatternBitmask({0, 1, 2, 3, 4}),  // columns, from B to O
        GetPatternBitmask({5, 6, 7, 8, 9}),      GetPatternBitmask({10, 11, 12, 13, 14}),
        GetPatternBitmask({15, 16, 17, 18, 19}), GetPatternBitmask({20, 21, 22, 23, 24}),
        GetPatternBitmask({0, 6, 12, 18, 24}),                                          // diagonals
        GetPatternBitmask({4, 8, 12, 16, 20}),   GetPatternBitmask({0, 4, 12, 20, 24})  // corners and centre
    };
};

}  // namespace bingo
