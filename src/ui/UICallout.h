#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// A speech bubble that tells what something is.
class UICallout : public Component {
  public:
    Ref<Label> LabelCallout;
    Ref<SceneObject> Content;
    Ref<SceneObject> Blocker;  // keeps touches from what lies behind

    // Its tail stands on that point of the scene, moved by the offset. With a duration of 0 it stays.
    void ShowAt(Vector2 position, Vector2 offset, const std::string& text, float duration, bool useBlocker);
    void Hide();

    void OnCreated() override { Hide(); }
    void OnFixedStep() override;

  private:
    float _timeRemaining = 0;
};

}  // namespace bingo
