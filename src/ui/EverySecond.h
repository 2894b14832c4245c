#pragma once
#include "app/time/ServiceTime.h"
#include "platform/scene/Scene.h"

namespace bingo {

// What a countdown needs: a call at once, whenever its object comes into sight, and each second while it is.
//
//     EverySecond::Call(Object(), [this] { ShowTimeLeft(); });
class EverySecond : public Component {
  public:
    static void Call(SceneObject& object, std::function<void()> callback);  // in place of the one before

    void OnEnabled() override;

  private:
    void Tick(const ServiceTime::OnTimeUpdated& = {});
    std::function<void()> _callback;
};

}  // namespace bingo
