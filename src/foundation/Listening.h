#pragma once
#include <functional>
#include <utility>

#include "foundation/Event.h"

namespace bingo {

// Handlers of one owner. End and the destructor remove them from their events, which must live until then.
//
//     _listening.To(hopper.OnPulled, {this, &Hud::OnBall});
class Listening {
  public:
    Listening() = default;
    Listening(const Listening&) = delete;
    ~Listening() { End(); }

    template <class... Args>
    void To(Event<Args...>& event, const std::type_identity_t<Handler<Args...>>& handler) {
        event.Add(handler);
        _ends.push_back([&event, handler] { event.Remove(handler); });
    }
    void End() {
        for (const auto& end : std::exchange(_ends, {}))
            end();
    }

  private:
    std::vector<std::function<void()>> _ends;
};

}  // namespace bingo
