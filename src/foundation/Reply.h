#pragma once
#include <memory>

#include "foundation/Clock.h"
#include "foundation/Routine.h"

namespace bingo {

// A callback that a routine can wait for. Copies share the value, so that a copy may outlive the routine.
//
//     const Reply<WatchAdResult> result;
//     adverts.Play(result);
//     if ((co_await result.Wait()).IsComplete)
template <class T>
class Reply {
  public:
    void operator()(T value) const { _value->emplace(std::move(value)); }
    auto With(T value) const {  // for callbacks without a parameter, like a button's
        return [reply = *this, value] { reply(value); };
    }

    bool HasArrived() const { return _value->has_value(); }
    T ValueOr(T fallback) const { return _value->value_or(std::move(fallback)); }
    // Returns the value and clears it, to make way for the next one.
    std::optional<T> Take() const { return std::exchange(*_value, std::nullopt); }

    Routine<T> Wait() const {
        while (!HasArrived())
            co_await NextStep();
        co_return *Take();
    }
    Routine<std::optional<T>> WaitAtMost(const Clock& time, double seconds) const {
        for (const double end = time.RealTime() + seconds; !HasArrived() && time.RealTime() < end;)
            co_await NextStep();
        co_return Take();
    }

  private:
    std::shared_ptr<std::optional<T>> _value = std::make_shared<std::optional<T>>();
};

}  // namespace bingo
