#pragma once
#include "gameevent/tube/Vector3.h"

namespace bingo {

// A rotation in space, or its logarithm. Logarithms can be added and scaled, so a curve can interpolate them.
struct quat {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const quat&) const = default;
    friend quat operator+(quat a, quat b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend quat operator-(quat a, quat b) { return a + b * -1; }
    friend quat operator*(quat a, float scale) {
        return {a.x * scale, a.y * scale, a.z * scale, a.w * scale};
    }

    static constexpr quat Identity() { return {0, 0, 0, 1}; }
    static quat Around(Vector3 axis, float radians);

    quat ln() const;
    quat exp() const;
    // Returns this or its negative, which is the same rotation: whichever is closer to other.
    quat forcesamehemi(quat other) const;
    Vector3 Rotate(Vector3 vector) const;
};

}  // namespace bingo
