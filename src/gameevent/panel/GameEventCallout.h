#pragma once
#include "platform/scene/ClipPlayer.h"

namespace bingo {

// A speech bubble, shown and hidden by two clips. Until it is told to hide, Blocker covers everything behind
// it. No screen has one.
class GameEventCallout : public Component {
  public:
    void Show();
    void Hide();
    void Transition(const std::string& clip);
    void HandleOnBlockerClicked();  // hides it, unless a clip still plays
    void OnFixedStep() override;

    Ref<SceneObject> Callout, Blocker;
    Ref<ClipPlayer> Animation;
    std::string ClipOnShow, ClipOnHide;

  private:
    std::optional<std::string> _clipInProgress;
};

}  // namespace bingo
