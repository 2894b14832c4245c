#include "gameevent/tube/quat.h"

#include <algorithm>

namespace bingo {
namespace {

constexpr double Tiny = 1e-6;

quat ScaleAxis(const quat& q, double factor, double w) {
    return {float(q.x * factor), float(q.y * factor), float(q.z * factor), float(w)};
}

double AxisLength(const quat& q) {
    return std::hypot(double(q.x), double(q.y), double(q.z));
}

}  // namespace

quat quat::Around(Vector3 axis, float radians) {
    const Vector3 half = axis.Normalised() * (radians / 2);
    return quat{half.X, half.Y, half.Z, 0}.exp();
}

quat quat::ln() const {
    const double axis = AxisLength(*this), length = std::hypot(axis, double(w));
    const double factor = axis > Tiny ? std::acos(std::clamp(w / length, -1.0, 1.0)) / axis : 0;
    return ScaleAxis(*this, factor, std::log(length));
}

quat quat::exp() const {
    const double angle = AxisLength(*this), length = std::exp(double(w));
    return ScaleAxis(*this, angle > Tiny ? length * std::sin(angle) / angle : 0, length * std::cos(angle));
}

quat quat::forcesamehemi(quat other) const {
    return x * other.x + y * other.y + z * other.z + w * other.w < 0 ? *this * -1 : *this;
}

Vector3 quat::Rotate(Vector3 vector) const {
    return {Dot(vector, {1 - 2 * (y * y + z * z), 2 * (x * y - w * z), 2 * (x * z + w * y)}),
            Dot(vector, {2 * (x * y + w * z), 1 - 2 * (x * x + z * z), 2 * (y * z - w * x)}),
            Dot(vector, {2 * (x * z - w * y), 2 * (y * z + w * x), 1 - 2 * (x * x + y * y)})};
}

}  // namespace bingo
