#include "ui/UIScreenTransitioner.h"

#include <limits>

#include "platform/scene/ClipPlayer.h"

namespace bingo {

FIELDS(UIScreenTransitioner, DisableInputDuringTransition)
FIELDS(UIBasicTransitioner, BASE(UIScreenTransitioner))
FIELDS(PopupScreenTransitioner, BASE(UIScreenTransitioner))
FIELDS(AnimationTransitioner, BASE(UIScreenTransitioner), ClipOnPush, ClipOnPop)

void UIScreenTransitioner::Begin(TransitionState transition) {
    Skip();
    _state = transition;
    if (DisableInputDuringTransition)
        _block.emplace();
    try {
        OnTransition();
    } catch (const std::exception& error) {
        LogException(error);
        ShowOrHideAtOnce();
    }
}

void UIScreenTransitioner::Skip() {
    if (!IsTransitioning())
        return;
    Guard([&] { OnSkip(); });
    CompleteTransition();
}

void UIScreenTransitioner::CompleteTransition() {
    _block.reset();
    _state = TransitionState::None;
}

void UIScreenTransitioner::ShowOrHideAtOnce() {
    if (!IsTransitioning())
        return;
    const bool isShown = _state == TransitionState::Push || _state == TransitionState::Return;
    CompleteTransition();
    Object().SetActive(isShown);
}

void AnimationTransitioner::OnTransition() {
    if (State() == TransitionState::Leave)
        return ShowOrHideAtOnce();
    if (State() != TransitionState::Pop)
        Object().SetActive(true);

    ClipPlayer& player = Object().FindOrAdd<ClipPlayer>();
    player.Stop();  // in case there is no such clip
    player.Loops = false;
    player.Play(State() == TransitionState::Pop ? ClipOnPop : ClipOnPush);

    // A returning screen jumps to the end of its Push clip: it may have faded out, if it was on the stack
    // twice.
    if (State() == TransitionState::Return || !IsRunning() || !player.IsPlaying())
        Skip();
}

void AnimationTransitioner::OnSkip() {
    ClipPlayer& player = Object().FindOrAdd<ClipPlayer>();
    player.Stop();
    player.SetTime(std::numeric_limits<float>::max());
    if (State() == TransitionState::Pop)
        ShowOrHideAtOnce();
}

void AnimationTransitioner::OnFixedStep() {
    if (IsTransitioning() && !Object().Find<ClipPlayer>()->IsPlaying())
        ShowOrHideAtOnce();
}

}  // namespace bingo
