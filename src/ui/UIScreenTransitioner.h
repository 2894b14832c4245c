#pragma once
#include "ui/PopupBlocker.h"

namespace bingo {

// What a screen is in the middle of.
ENUM(TransitionState, Push, Leave, Return, Pop, None)

// How the screen of its object comes and goes. While that takes time, the player's touches are kept out.
class UIScreenTransitioner : public Component {
  public:
    bool DisableInputDuringTransition = true;

    void Begin(TransitionState transition);  // skips the one before it
    void Skip();                             // to the end of the one that is under way
    TransitionState State() const { return _state; }
    bool IsTransitioning() const { return _state != TransitionState::None; }

    // Nobody waits for a screen that was switched off on its way.
    void OnDisabled() override { Skip(); }

  protected:
    virtual void OnTransition() = 0;  // of State(); calls CompleteTransition, now or later
    virtual void OnSkip() {}          // leaves the screen as the transition would have
    void CompleteTransition();
    void ShowOrHideAtOnce();  // and complete

  private:
    TransitionState _state = TransitionState::None;
    std::optional<InteractionBlock> _block;
};

// Shows its screen while it is on top. A screen without a transitioner gets this one.
class UIBasicTransitioner : public UIScreenTransitioner {
  protected:
    void OnTransition() override { ShowOrHideAtOnce(); }
};

// For a screen that shows and hides its object by itself, such as one that stays in sight below others.
class PopupScreenTransitioner : public UIScreenTransitioner {
  protected:
    void OnTransition() override { CompleteTransition(); }
};

// Lets the ClipPlayer beside it play a clip when the screen comes, and another when it goes.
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
