#include "gameevent/tube/ControlPoints.h"

#include <algorithm>

namespace bingo {
namespace {

// If the last point is closer than Cutoff1 to the one before, its direction is ignored; from Cutoff2 on, it
// counts in full.
constexpr float TooCloseControlPointsCutoff1 = 1, TooCloseControlPointsCutoff2 = 2;

}  // namespace

void ControlPoints::Add(Vector3 position, quat rotation) {
    ++m_goingControlPoint;
    ChangeLast(position, rotation);
}

void ControlPoints::ChangeLast(Vector3 position, quat rotation) {
    const int last = Count() - 1;
    if (last < 0)
        return;
    if (last > 0)
        rotation = rotation.forcesamehemi(At(last - 1).Rotation);  // so that it turns the short way
    At(last) = {.Pose = {position, rotation.ln()}, .Rotation = rotation};
    CalculateTangents();
}

Hermite<Pose> ControlPoints::Segment(int number) const {
    const Point &from = (*this)[number], &to = (*this)[number + 1];
    return {from.Pose, from.Tangent, to.Pose, to.Tangent};
}

void ControlPoints::CalculateTangents() {
    const int last = Count() - 1;
    if (last < 1)
        return;
    const auto chord = [&](int from, int to) { return At(to).Pose - At(from).Pose; };
    if (last == 1) {
        At(0).Tangent = At(1).Tangent = chord(0, 1) * m_tension;
        return;
    }

    for (int inner = std::max(last - 2, 1); inner < last; ++inner)
        At(inner).Tangent = chord(inner - 1, inner + 1) * (0.5f * m_tension);

    // Without tension, the curve doesn't bend at its ends.
    const auto naturalEnd = [&](Pose way, Pose neighbour) {
        return (way * 1.5f - neighbour * 0.5f) * m_tension;
    };
    if (last == 2)
        At(0).Tangent = naturalEnd(chord(0, 1), At(1).Tangent);
    const Pose way = chord(last - 1, last), before = At(last - 1).Tangent;
    const float trust = std::clamp((way.Position.Length() - TooCloseControlPointsCutoff1) /
                                       (TooCloseControlPointsCutoff2 - TooCloseControlPointsCutoff1),
                                   0.0f, 1.0f);
    At(last).Tangent = before + (naturalEnd(way, before) - before) * trust;
}

}  // namespace bingo
