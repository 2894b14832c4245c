#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// A speech bubble that tells what something is.
class UICallout : public Component {
  public:
    Ref<Label> LabelCallout;
    Ref<SceneObject> Content;

    // Its tail touches that point of the scene, moved by the offset. With a duration of 0 it stays. A touch
    // may hide it, wherever it lands; that touch does what it does without a callout.
    void ShowAt(Vector2 position, Vector2 offset, const std::string& text, float duration, bool hidesAtTouch);
    void Hide();

    void OnCreated() override { Hide(); }
    void OnEnabled() override;
    void OnFixedStep() override;

  private:
    void OnPressedAnywhere(const Finger&);

    float _timeRemaining = 0;
    bool _hidesAtTouch = false;
};

}  // namespace bingo
