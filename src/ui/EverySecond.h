#pragma once
#include "app/time/ServiceTime.h"
#include "platform/scene/Scene.h"

namespace bingo {

// Calls back for a countdown: at once, whenever its object becomes active, and each second while it is.
//
//     EverySecond::Call(Object(), [this] { ShowTimeLeft(); });
class EverySecond : public Component {
  public:
    static void Call(SceneObject& object, std::function<void()> callback);  // replaces the previous callback

    void OnEnabled() override;

  private:
    void Tick(const ServiceTime::OnTimeUpdated& = {});
    std::function<void()> _callback;
};

}  // namespace bingo
