#pragma once
#include <cmath>

namespace bingo {

// A position or a direction in space. Only tubes need it, since the scene is flat.
struct Vector3 {
    float X = 0, Y = 0, Z = 0;
    bool operator==(const Vector3&) const = default;
    friend Vector3 operator+(Vector3 a, Vector3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
    friend Vector3 operator-(Vector3 a, Vector3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
    friend Vector3 operator*(Vector3 a, float scale) { return {a.X * scale, a.Y * scale, a.Z * scale}; }
    friend float Dot(Vector3 a, Vector3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
    friend Vector3 Cross(Vector3 a, Vector3 b) {
        return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
    }

    float SquaredLength() const { return Dot(*this, *this); }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector3 Normalised() const {  // a vector without a direction stays 0
        const float length = Length();
        return length > 1e-12f ? *this * (1 / length) : Vector3();
    }
};

}  // namespace bingo
