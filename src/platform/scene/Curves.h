#pragma once
#include "platform/drawing/Geometry.h"

namespace bingo {

// How a movement gains and loses speed. BounceIn bounces at its end, BounceOut at its start; Overshoot goes a
// little too far and comes back.
ENUM(Easing, Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut, Overshoot)
float Ease(Easing easing, float share);  // maps 0 to 0 and 1 to 1

// A value that changes over time, from key to key. Its text lists the time and value of each key, with the
// easing that leads there: "0 1.4, 0.12 0.9 EaseIn, 0.3 1 Overshoot". A single number is a constant.
class Curve {
  public:
    // A value and its time, with the easing that leads there.
    struct Key {
        float Time, Value;
        bingo::Easing Easing = Easing::Linear;
    };
    std::vector<Key> Keys;

    Curve() = default;
    Curve(float constant) : Keys{{0, constant}} {}
    float At(float time) const;  // constant before the first key and after the last one
    float Length() const { return Keys.empty() ? 0 : Keys.back().Time; }
};
bool ParseText(std::string_view text, Curve& curve);
template <>
struct Describe<Curve> : DescribeWithText<Curve> {};

// A colour that changes with time: "0 #FFFFFF, 1 #FFFFFF00".
class Gradient {
  public:
    // A colour and its time.
    struct Key {
        float Time;
        bingo::Colour Colour;
    };
    std::vector<Key> Keys;

    Gradient() = default;
    Gradient(bingo::Colour constant) : Keys{{0, constant}} {}
    bingo::Colour At(float time) const;
};
bool ParseText(std::string_view text, Gradient& gradient);
template <>
struct Describe<Gradient> : DescribeWithText<Gradient> {};

}  // namespace bingo
