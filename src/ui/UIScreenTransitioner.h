#pragma once
#include "ui/PopupBlocker.h"

namespace bingo {

// What a screen is in the middle of.
ENUM(TransitionState, Push, Leave, Return, Pop, None)

// Shows and hides the screen of its object, at once. Those that derive from it may take their time, in which
// the player's touches are kept out.
class UIScreenTransitioner : public Component {
  public:
    bool DisableInputDuringTransition = true;

    void Begin(TransitionState transition);  // the one before it ends at once
    bool IsTransitioning() const { return _state != TransitionState::None; }

    // Nobody waits for a screen that was switched off on its way.
    void OnDisabled() override { CompleteTransition(); }

  protected:
    virtual void OnTransition(TransitionState transition);  // calls CompleteTransition, now or later
    void CompleteTransition();

  private:
    TransitionState _state = TransitionState::None;
    std::optional<InteractionBlock> _block;
};

// Lets the ClipPlayer beside it play a clip when the screen comes, and another when it goes.
class AnimationTransitioner : public UIScreenTransitioner {
  public:
    std::string ClipOnPush = "Push";
    std::string ClipOnPop = "Pop";

    void OnFixedStep() override;

  protected:
    void OnTransition(TransitionState transition) override;
};

}  // namespace bingo
