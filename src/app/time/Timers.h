#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>

// Small counters that their owner advances.
namespace bingo {

// A timer that counts up to a maximum.
struct CooldownCounter {
    float Maximum = 0;
    float Current = 0;
    float Percentage = 0;  // from 0 to 1, as of the last tick

    bool IsPercentageMin() const { return Percentage <= 0; }
    bool IsPercentageMax() const { return Percentage >= 1; }

    void Activate(float maximumSeconds) { *this = {.Maximum = maximumSeconds}; }
    void Tick(double seconds) {
        Current = std::max(0.0f, std::min(Current + static_cast<float>(seconds), Maximum));
        Percentage = Maximum > 0 ? Current / Maximum : 1;
    }

    // Both change the maximum, but never to less than the time that has passed.
    void AddTime(float seconds) { Maximum = std::max(Maximum + seconds, Current); }
    void AddPercentage(float fraction) { Maximum = std::max(Maximum * (1 + fraction), Current); }
};

// A count with a target.
struct Threshold {
    int Value = 0;
    int Current = 0;
    bool IsMet() const { return Current >= Value; }
};

// Calls back on every Throttle-th tick.
struct TickableThrottledTick {
    std::int64_t Throttle = 1;
    std::function<void()> Callback;
    std::int64_t ThrottleCurrent = 0;

    void Tick(double) {
        if (++ThrottleCurrent < Throttle)
            return;
        ThrottleCurrent = 0;
        Callback();
    }
};

}  // namespace bingo
