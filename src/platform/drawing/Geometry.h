#pragma once
#include <cstdint>

#include "foundation/Vector2.h"
#include "foundation/fields/Fields.h"

namespace bingo {

// A colour with channels from 0 to 255, written as "#FFD34E", or "#FFD34E80" with alpha.
struct Colour {
    std::int32_t Red = 255, Green = 255, Blue = 255, Alpha = 255;
    bool operator==(const Colour&) const = default;

    static constexpr Colour Rgb(std::uint32_t rgb) {  // 0xFFD34E
        return {std::int32_t(rgb >> 16 & 255), std::int32_t(rgb >> 8 & 255), std::int32_t(rgb & 255)};
    }
    Colour Faded(float share) const;       // multiplies its alpha by share, from 0 to 1
    Colour Grey() const;                   // of the same perceived brightness
    Colour operator*(Colour other) const;  // multiplies channel by channel
};
bool ParseText(std::string_view text, Colour& value);
template <>
struct Describe<Colour> : DescribeWithText<Colour> {};

// Interpolates between two values. A share above 1 goes beyond the second.
float Mix(float from, float to, float share);
double Mix(double from, double to, float share);
Vector2 Mix(Vector2 from, Vector2 to, float share);
Colour Mix(Colour from, Colour to, float share);

// A rectangle. X, Y is its lower left corner, since y points up.
struct Rect {
    float X = 0, Y = 0, Width = 1, Height = 1;
    bool operator==(const Rect&) const = default;

    bool Contains(Vector2 point) const;
    Rect United(const Rect& other) const;  // smallest rectangle round both
    Vector2 Centre() const { return {X + Width / 2, Y + Height / 2}; }
    Vector2 At(Vector2 share) const { return {X + Width * share.X, Y + Height * share.Y}; }
};

// A transform, such as that from an object's own space to the scene.
struct Matrix {
    float Xx = 1, Xy = 0;  // (1, 0) maps to this, plus Origin
    float Yx = 0, Yy = 1;  // (0, 1) maps to this, plus Origin
    Vector2 Origin;

    Vector2 Apply(Vector2 point) const {
        return {Origin.X + point.X * Xx + point.Y * Yx, Origin.Y + point.X * Xy + point.Y * Yy};
    }
    Matrix operator*(const Matrix& inner) const;  // applies inner first
    Matrix Inverse() const;
    Rect BoundsOf(const Rect& rect) const;               // upright rectangle round the transformed one
    bool Covers(const Rect& rect, Vector2 point) const;  // whether the transformed rect contains the point
};

// Nine places in a rectangle.
ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
Vector2 ShareAt(Pivot pivot);  // 0,0 at the lower left, 1,1 at the upper right

ENUM(Side, Left, Right, Bottom, Top)

}  // namespace bingo
