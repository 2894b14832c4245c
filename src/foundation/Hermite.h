#pragma once

namespace bingo {

// The cubic curve that leaves From along TangentFrom at t = 0, and reaches To along TangentTo at t = 1. T is
// whatever can be added and scaled by a float.
template <class T>
struct Hermite {
    T From, TangentFrom, To, TangentTo;

    T Point(float t) const {
        const float t2 = t * t, t3 = t2 * t;
        return From * (2 * t3 - 3 * t2 + 1) + TangentFrom * (t3 - 2 * t2 + t) + To * (3 * t2 - 2 * t3) +
               TangentTo * (t3 - t2);
    }
    T Tangent(float t) const {
        const float t2 = t * t;
        return From * (6 * t2 - 6 * t) + TangentFrom * (3 * t2 - 4 * t + 1) + To * (6 * t - 6 * t2) +
               TangentTo * (3 * t2 - 2 * t);
    }
};

}  // namespace bingo
