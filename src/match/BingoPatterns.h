#pragma once
#include <algorithm>
#include <array>
#include <initializer_list>
#include <string>

#include "match/BingoDefines.h"

namespace bingo {

// Sets of squares are bit masks: bit n stands for square n.
constexpr int GetPatternBitmask(std::initializer_list<int> squares) {
    int mask = 0;
    for (const int square : squares)
        mask |= 1 << square;
    return mask;
}
constexpr int GetBitmaskOfRow(int row) {
    return GetPatternBitmask({0, 5, 10, 15, 20}) << row;
}
constexpr int GetBitmaskOfColumn(int column) {
    return GetPatternBitmask({0, 1, 2, 3, 4}) << column * BingoDefines::CardNumberRow;
}

struct BingoPatterns {
    // The patterns that win, unless the room has its own.
    static constexpr std::array<int, 13> Standard = {
        GetBitmaskOfRow(0),  // from the top
        GetBitmaskOfRow(1),
        GetBitmaskOfRow(2),
        GetBitmaskOfRow(3),
        GetBitmaskOfRow(4),
        GetBitmaskOfColumn(0),  // from B to O
        GetBitmaskOfColumn(1),
        GetBitmaskOfColumn(2),
        GetBitmaskOfColumn(3),
        GetBitmaskOfColumn(4),
        GetPatternBitmask({0, 6, 12, 18, 24}),  // diagonals
        GetPatternBitmask({4, 8, 12, 16, 20}),
        GetPatternBitmask({0, 4, 12, 20, 24}),  // corners and centre
    };
};

// Returns the index of a standard pattern, or -1.
constexpr int GetBingoPatternIndex(int patternBitmask) {
    const auto found = std::ranges::find(BingoPatterns::Standard, patternBitmask);
    return found != BingoPatterns::Standard.end() ? static_cast<int>(found - BingoPatterns::Standard.begin())
                                                  : -1;
}

// For debugging: the tag, then the card row by row, with an X for each square of the mask.
inline std::string DebugLogBingoBitmask(std::string tag, int mask) {
    for (int row = 0; row < BingoDefines::CardNumberRow; ++row) {
        tag += '\n';
        for (int column = 0; column < BingoDefines::CardNumberColumn; ++column)
            tag += mask & GetBitmaskOfRow(row) & GetBitmaskOfColumn(column) ? 'X' : '.';
    }
    return tag;
}

}  // namespace bingo
