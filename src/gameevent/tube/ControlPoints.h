#pragma once
#include <array>

#include "foundation/Hermite.h"
#include "gameevent/tube/quat.h"

namespace bingo {

// A position on a curve with the logarithm of its rotation. In a tangent, how both change there.
struct Pose {
    Vector3 Position;
    quat Logarithm;
    friend Pose operator+(Pose a, Pose b) { return {a.Position + b.Position, a.Logarithm + b.Logarithm}; }
    friend Pose operator-(Pose a, Pose b) { return a + b * -1; }
    friend Pose operator*(Pose a, float scale) { return {a.Position * scale, a.Logarithm * scale}; }
};

// The last few points of a growing curve, with their tangents. They are numbered from its beginning.
class ControlPoints {
  public:
    static constexpr int Kept = 6;
    struct Point {
        bingo::Pose Pose, Tangent;
        quat Rotation = quat::Identity();
    };

    explicit ControlPoints(float tension = 0) : m_tension(1 - tension) {}

    void Add(Vector3 position, quat rotation);
    void ChangeLast(Vector3 position, quat rotation);  // does nothing without a point
    void Clear() { m_goingControlPoint = 0; }

    int Count() const { return m_goingControlPoint; }
    const Point& operator[](int number) const { return _points[number % Kept]; }
    Hermite<Pose> Segment(int number) const;  // from that point to the next

  private:
    Point& At(int number) { return _points[number % Kept]; }
    void CalculateTangents();

    std::array<Point, Kept> _points;
    int m_goingControlPoint = 0;
    float m_tension;  // scales all tangents
};

}  // namespace bingo
