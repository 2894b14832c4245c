#pragma once
#include "ui/PopupBlocker.h"

namespace bingo {

// The transition that a screen is in.
ENUM(TransitionState, Push, Leave, Return, Pop, None)

// Shows and hides the screen of its object. Touches are blocked during a transition.
class UIScreenTransitioner : public Component {
  public:
    bool DisableInputDuringTransition = true;

    void Begin(TransitionState transition);  // completes a running transition first
    void Skip();                             // completes a running transition at once
    TransitionState State() const { return _state; }
    bool IsTransitioning() const { return _state != TransitionState::None; }

    // A disabled object isn't updated, so its transition would never end.
    void OnDisabled() override { Skip(); }

  protected:
    virtual void OnTransition() = 0;  // starts State(); must call CompleteTransition at its end
    virtual void OnSkip() {}          // sets the state in which the transition would end
    void CompleteTransition();
    void ShowOrHideAtOnce();  // also completes the transition

  private:
    TransitionState _state = TransitionState::None;
    std::optional<InteractionBlock> _block;
};

// Shows its screen while it is on top, without animation. The default for screens without a transitioner.
class UIBasicTransitioner : public UIScreenTransitioner {
  protected:
    void OnTransition() override { ShowOrHideAtOnce(); }
};

// Does nothing: the screen shows and hides its object itself, such as one that stays visible below others.
class PopupScreenTransitioner : public UIScreenTransitioner {
  protected:
    void OnTransition() override { CompleteTransition(); }
};

// Plays one clip when the screen opens and another when it closes, with the ClipPlayer of its object.
class AnimationTransitioner : public UIScreenTransitioner {
  public:
    std::string ClipOnPush = "Push";
    std::string ClipOnPop = "Pop";

    void OnFixedStep() override;

  protected:
    void OnTransition() override;
    void OnSkip() override;
};

}  // namespace bingo
