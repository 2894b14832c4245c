#include "platform/scene/Curves.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "foundation/fields/Convert.h"

namespace bingo {

FIELDS(Curve)  // parsed from text, as is Gradient
FIELDS(Gradient)

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// Falls like a ball: each jump is lower than the one before.
float Bounce(float share) {
    constexpr float Gravity = 7.5625f;
    constexpr float Fall = 1 / 2.75f;  // the time up to the first touch
    if (share < Fall)
        return Gravity * share * share;
    const float middles[] = {1.5f, 2.25f, 2.625f};  // of the jumps, in units of Fall
    const float ends[] = {2, 2.5f, 2.75f};
    const float heights[] = {0.75f, 0.9375f, 0.984375f};
    const int jump = share < ends[0] * Fall ? 0 : share < ends[1] * Fall ? 1 : 2;
    const float time = share - middles[jump] * Fall;
    return Gravity * time * time + heights[jump];
}

// Removes and returns the next word.
std::string_view TakeWord(std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    const std::string_view word = text.substr(0, text.find(' '));
    text.remove_prefix(word.size());
    return word;
}

// Parses keys in order: "time rest, time rest".
template <class Key, class ReadRest>
bool ParseKeys(std::string_view text, std::vector<Key>& keys, ReadRest readRest) {
    std::vector<Key> read;
    while (!text.empty()) {
        std::string_view item = text.substr(0, text.find(','));
        text.remove_prefix(std::min(item.size() + 1, text.size()));
        Key key{};
        if (!FromText(TypeOf<float>(), &key.Time, TakeWord(item)) || !readRest(key, item) ||
            !TakeWord(item).empty() || (!read.empty() && key.Time < read.back().Time))
            return false;
        read.push_back(key);
    }
    keys = std::move(read);
    return !keys.empty();
}

// Finds the first key after the given time, or the end if there is none.
template <class Key>
auto FindNext(const std::vector<Key>& keys, float time) {
    return std::ranges::upper_bound(keys, time, {}, &Key::Time);
}

}  // namespace

float Ease(Easing easing, float share) {
    switch (easing) {
        case Easing::Linear:
            return share;
        case Easing::EaseIn:
            return 1 - std::cos(share * Pi / 2);
        case Easing::EaseOut:
            return std::sin(share * Pi / 2);
        case Easing::EaseInOut:
            return (1 - std::cos(share * Pi)) / 2;
        case Easing::BounceIn:
            return Bounce(share);
        case Easing::BounceOut:
            return 1 - Bounce(1 - share);
        case Easing::Overshoot: {
            constexpr float Reach = 1.7f;  // overshoots by a tenth
            const float left = share - 1;
            return 1 + left * left * ((Reach + 1) * left + Reach);
        }
    }
    return share;
}

float Curve::At(float time) const {
    if (Keys.empty())
        return 0;
    const auto next = FindNext(Keys, time);
    if (next == Keys.begin())
        return next->Value;
    const Key& last = *std::prev(next);
    if (next == Keys.end())
        return last.Value;
    return Mix(last.Value, next->Value, Ease(next->Easing, (time - last.Time) / (next->Time - last.Time)));
}

bool ParseText(std::string_view text, Curve& curve) {
    if (const auto constant = FromText<float>(text)) {
        curve = *constant;
        return true;
    }
    return ParseKeys(text, curve.Keys, [](Curve::Key& key, std::string_view& rest) {
        if (!FromText(TypeOf<float>(), &key.Value, TakeWord(rest)))
            return false;
        const std::string_view easing = TakeWord(rest);
        return easing.empty() || FromText(TypeOf<Easing>(), &key.Easing, easing);
    });
}

Colour Gradient::At(float time) const {
    if (Keys.empty())
        return {};
    const auto next = FindNext(Keys, time);
    if (next == Keys.begin())
        return next->Colour;
    const Key& last = *std::prev(next);
    if (next == Keys.end())
        return last.Colour;
    return Mix(last.Colour, next->Colour, (time - last.Time) / (next->Time - last.Time));
}

bool ParseText(std::string_view text, Gradient& gradient) {
    return ParseKeys(text, gradient.Keys, [](Gradient::Key& key, std::string_view& rest) {
        return FromText(TypeOf<Colour>(), &key.Colour, TakeWord(rest));
    });
}

}  // namespace bingo
