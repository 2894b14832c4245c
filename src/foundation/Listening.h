#pragma once
#include <functional>
#include <utility>

#include "foundation/Event.h"

namespace bingo {

// All that somebody listens to, until he ends it or is gone. The events live at least as long.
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
