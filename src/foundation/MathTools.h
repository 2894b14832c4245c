#pragma once

namespace bingo {

// Limits a value like std::clamp, but allows a min above the max, as in faulty data. Checks the min first.
template <class T>
constexpr T Clamp(T value, T min, T max) {
    return value < min ? min : value > max ? max : value;
}

}  // namespace bingo
