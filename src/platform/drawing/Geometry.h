#pragma once
#include <cstdint>

#include "foundation/Vector2.h"
#include "foundation/fields/Fields.h"

namespace bingo {

// From 0 to 255 each. Its text is "#FFD34E", or "#FFD34E80" with alpha.
struct Colour {
    std::int32_t Red = 255, Green = 255, Blue = 255, Alpha = 255;
    bool operator==(const Colour&) const = default;

    static constexpr Colour Rgb(std::uint32_t rgb) {  // 0xFFD34E
        return {std::int32_t(rgb >> 16 & 255), std::int32_t(rgb >> 8 & 255), std::int32_t(rgb & 255)};
    }
    Colour Faded(float share) const;       // with that share of its alpha
    Colour Grey() const;                   // as bright as it looks
    Colour operator*(Colour other) const;  // one seen through the other
};
bool ParseText(std::string_view text, Colour& value);
template <>
struct Describe<Colour> : DescribeWithText<Colour> {};

// The way from one value to another; a share beyond 1 goes on past it.
float Mix(float from, float to, float share);
double Mix(double from, double to, float share);
Vector2 Mix(Vector2 from, Vector2 to, float share);
Colour Mix(Colour from, Colour to, float share);

// From its lower left corner, since y points up.
struct Rect {
    float X = 0, Y = 0, Width = 1, Height = 1;
    bool operator==(const Rect&) const = default;

    bool Contains(Vector2 point) const;
    Rect United(const Rect& other) const;  // round both
    Vector2 Centre() const { return {X + Width / 2, Y + Height / 2}; }
    Vector2 At(Vector2 share) const { return {X + Width * share.X, Y + Height * share.Y}; }
};

// Takes a point of an object's own space to its place on the screen or in the scene.
struct Matrix {
    float Xx = 1, Xy = 0;  // where one unit to the right leads
    float Yx = 0, Yy = 1;  // and one unit up
    Vector2 Origin;

    Vector2 Apply(Vector2 point) const {
        return {Origin.X + point.X * Xx + point.Y * Yx, Origin.Y + point.X * Xy + point.Y * Yy};
    }
    Matrix operator*(const Matrix& inner) const;  // the inner one comes first
    Matrix Inverse() const;
    Rect BoundsOf(const Rect& rect) const;               // the upright one round all its corners
    bool Covers(const Rect& rect, Vector2 point) const;  // the rect, once it is in its place
};

// Nine places in a rectangle.
ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
Vector2 ShareAt(Pivot pivot);  // 0,0 at the lower left, 1,1 at the upper right

ENUM(Side, Left, Right, Bottom, Top)

}  // namespace bingo
