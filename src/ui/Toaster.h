#pragma once
#include "platform/scene/Tweens.h"

namespace bingo {

// News that come up for a moment and need no answer.
class Toaster : public Component {
  public:
    Ref<SceneObject> Toast;
    Ref<Label> LabelDescription;
    float TimeToAppear = 0.25f;  // seconds
    float TimeToHold = 2;
    float TimeToDisappear = 0.25f;

    void CreateToast(const std::string& messageKey, std::function<void()> whenGone = {});

    // Lets it go at once, unless it is still on its way up. What was to follow is the caller's now.
    std::function<void()> RemoveToastNow();

    void OnCreated() override { Toast->SetActive(false); }

  private:
    void OnAppeared();
    void OnDisappeared();

    std::function<void()> _whenGone;
};

}  // namespace bingo
