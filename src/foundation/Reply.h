#pragma once
#include <memory>

#include "foundation/Clock.h"
#include "foundation/Routine.h"

namespace bingo {

// What a callback tells a flow. It is that callback itself: its copies share the value, so the call may come
// after the flow has gone.
//
//     const Reply<WatchAdResult> result;
//     adverts.Play(result);
//     if ((co_await result.Wait()).IsComplete)
template <class T>
class Reply {
  public:
    void operator()(T value) const { _value->emplace(std::move(value)); }
    auto With(T value) const {  // for a callback that is told nothing, as that of a button
        return [reply = *this, value] { reply(value); };
    }

    bool HasCome() const { return _value->has_value(); }
    T ValueOr(T missing) const { return _value->value_or(std::move(missing)); }
    std::optional<T> Take() const { return std::exchange(*_value, std::nullopt); }  // another one may come

    Routine<T> Wait() const {
        while (!HasCome())
            co_await NextStep();
        co_return *Take();
    }
    Routine<std::optional<T>> WaitAtMost(const Clock& time, double seconds) const {
        for (const double end = time.RealTime() + seconds; !HasCome() && time.RealTime() < end;)
            co_await NextStep();
        co_return Take();
    }

  private:
    std::shared_ptr<std::optional<T>> _value = std::make_shared<std::optional<T>>();
};

}  // namespace bingo
