#pragma once
#include "platform/scene/Tweens.h"

namespace bingo {

// Short messages that disappear by themselves.
class Toaster : public Component {
  public:
    Ref<SceneObject> Toast;
    Ref<Label> LabelDescription;
    float TimeToAppear = 0.25f;  // seconds
    float TimeToHold = 2;
    float TimeToDisappear = 0.25f;

    void CreateToast(const std::string& messageKey, std::function<void()> whenGone = {});

    // Makes the toast disappear now, unless it is still appearing. Returns whenGone instead of calling it.
    std::function<void()> RemoveToastNow();

    void OnCreated() override { Toast->SetActive(false); }

  private:
    void OnAppeared();
    void OnDisappeared();

    std::function<void()> _whenGone;
};

}  // namespace bingo
