#pragma once
#include "platform/scene/ClipPlayer.h"

namespace bingo {

// A bubble that comes and goes by two clips. While it is shown, a blocker lies over what is behind it.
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
