#pragma once
#include <cstdint>

#include "foundation/Vector2.h"

namespace bingo {

// From 0 to 255 each.
struct Colour {
    std::int32_t Red = 255, Green = 255, Blue = 255, Alpha = 255;
    bool operator==(const Colour&) const = default;
};

// From its lower left corner, since y points up.
struct Rect {
    float X = 0, Y = 0, Width = 1, Height = 1;
};

// Takes a point of an object's own space to its place on the screen or in the scene.
struct Matrix {
    float Xx = 1, Xy = 0;  // where one unit to the right leads
    float Yx = 0, Yy = 1;  // and one unit up
    Vector2 Origin;

    Vector2 Apply(Vector2 point) const {
        return {Origin.X + point.X * Xx + point.Y * Yx, Origin.Y + point.X * Xy + point.Y * Yy};
    }
};

}  // namespace bingo
