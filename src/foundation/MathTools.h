#pragma once

namespace bingo {

// For limits that come from data: unlike std::clamp it allows a min above the max, and tests the min first.
template <class T>
constexpr T Clamp(T value, T min, T max) {
    return value < min ? min : value > max ? max : value;
}

}  // namespace bingo
