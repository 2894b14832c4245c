#include "platform/drawing/Geometry.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "foundation/fields/Convert.h"

namespace bingo {

FIELDS(Colour, Red, Green, Blue, Alpha)
FIELDS(Rect, X, Y, Width, Height)

bool ParseText(std::string_view text, Colour& value) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return false;
    std::uint32_t rgba = 0;
    const auto result = std::from_chars(text.data() + 1, text.data() + text.size(), rgba, 16);
    if (result.ptr != text.data() + text.size())
        return false;

    const bool hasAlpha = text.size() == 9;
    value = Colour::Rgb(hasAlpha ? rgba >> 8 : rgba);
    if (hasAlpha)
        value.Alpha = std::int32_t(rgba & 255);
    return true;
}

Colour Colour::Faded(float share) const {
    Colour faded = *this;
    faded.Alpha = std::int32_t(std::lround(float(Alpha) * std::clamp(share, 0.0f, 1.0f)));
    return faded;
}

Colour Colour::Grey() const {
    const auto grey = std::int32_t(0.2126f * float(Red) + 0.7152f * float(Green) + 0.0722f * float(Blue));
    return {grey, grey, grey, Alpha};
}

Colour Colour::operator*(Colour other) const {
    return {Red * other.Red / 255, Green * other.Green / 255, Blue * other.Blue / 255,
            Alpha * other.Alpha / 255};
}

float Mix(float from, float to, float share) {
    return from + (to - from) * share;
}

double Mix(double from, double to, float share) {
    return from + (to - from) * share;
}

Vector2 Mix(Vector2 from, Vector2 to, float share) {
    return {Mix(from.X, to.X, share), Mix(from.Y, to.Y, share)};
}

Colour Mix(Colour from, Colour to, float share) {
    const auto mix = [share](std::int32_t a, std::int32_t b) {
        return std::clamp(std::int32_t(std::lround(Mix(float(a), float(b), share))), 0, 255);
    };
    return {mix(from.Red, to.Red), mix(from.Green, to.Green), mix(from.Blue, to.Blue),
            mix(from.Alpha, to.Alpha)};
}

bool Rect::Contains(Vector2 point) const {
    return point.X >= X && point.X <= X + Width && point.Y >= Y && point.Y <= Y + Height;
}

Rect Rect::United(const Rect& other) const {
    const float left = std::min(X, other.X);
    const float bottom = std::min(Y, other.Y);
    return {left, bottom, std::max(X + Width, other.X + other.Width) - left,
            std::max(Y + Height, other.Y + other.Height) - bottom};
}

Matrix Matrix::operator*(const Matrix& inner) const {
    const Vector2 right = Apply({inner.Xx, inner.Xy}) - Origin;
    const Vector2 up = Apply({inner.Yx, inner.Yy}) - Origin;
    return {right.X, right.Y, up.X, up.Y, Apply(inner.Origin)};
}

// A matrix that flattens everything has no inverse: the result then maps every point to 0,0.
Matrix Matrix::Inverse() const {
    const float area = Xx * Yy - Xy * Yx;
    if (area == 0)
        return {0, 0, 0, 0, {}};
    Matrix inverse{Yy / area, -Xy / area, -Yx / area, Xx / area, {}};
    inverse.Origin = inverse.Apply(Origin) * -1;
    return inverse;
}

Rect Matrix::BoundsOf(const Rect& rect) const {
    const Vector2 centre = Apply(rect.Centre());
    const float width = std::abs(Xx * rect.Width) + std::abs(Yx * rect.Height);
    const float height = std::abs(Xy * rect.Width) + std::abs(Yy * rect.Height);
    return {centre.X - width / 2, centre.Y - height / 2, width, height};
}

bool Matrix::Covers(const Rect& rect, Vector2 point) const {
    const bool hasSize = Xx * Yy != Xy * Yx;  // otherwise Inverse would map every point to 0,0
    return hasSize && rect.Contains(Inverse().Apply(point));
}

Vector2 ShareAt(Pivot pivot) {
    return {float(int(pivot) % 3) / 2, 1 - float(int(pivot) / 3) / 2};
}

}  // namespace bingo
