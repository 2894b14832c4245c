#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// A speech bubble that explains something.
class UICallout : public Component {
  public:
    Ref<Label> LabelCallout;
    Ref<SceneObject> Content;

    // Points the bubble at a position in the scene, plus offset. The duration is in seconds; with 0 it stays.
    // With hidesAtTouch, a touch anywhere hides it, and still has its usual effect.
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
