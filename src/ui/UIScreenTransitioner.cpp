#include "ui/UIScreenTransitioner.h"

#include <limits>
#include <utility>

#include "platform/ClipPlayer.h"

namespace bingo {

FIELDS(UIScreenTransitioner, DisableInputDuringTransition)
FIELDS(AnimationTransitioner, BASE(UIScreenTransitioner), ClipOnPush, ClipOnPop)

void UIScreenTransitioner::Begin(TransitionState transition) {
    CompleteTransition();
    _state = transition;
    if (DisableInputDuringTransition)
        _block.emplace();
    bool hasFailed = true;
    Guard([&] {
        OnTransition(transition);
        hasFailed = false;
    });
    if (hasFailed)
        UIScreenTransitioner::OnTransition(transition);
}

void UIScreenTransitioner::OnTransition(TransitionState transition) {
    Object().SetActive(transition == TransitionState::Push || transition == TransitionState::Return);
    CompleteTransition();
}

void UIScreenTransitioner::CompleteTransition() {
    _block.reset();
    if (std::exchange(_state, TransitionState::None) == TransitionState::Pop)
        Object().SetActive(false);
}

void AnimationTransitioner::OnTransition(TransitionState transition) {
    const bool isComing = transition == TransitionState::Push;
    if (isComing)
        Object().SetActive(true);
    ClipPlayer& player = Object().FindOrAdd<ClipPlayer>();
    if (transition == TransitionState::Return)
        player.SetTime(std::numeric_limits<float>::max());  // it may have been covered while it still came
    if (IsRunning() && (isComing || transition == TransitionState::Pop)) {
        player.Stop();  // in case there is no such clip
        player.Loops = false;
        player.Play(isComing ? ClipOnPush : ClipOnPop);
        if (player.IsPlaying())
            return;
    }
    UIScreenTransitioner::OnTransition(transition);
}

void AnimationTransitioner::OnFixedStep() {
    if (IsTransitioning() && !Object().Find<ClipPlayer>()->IsPlaying())
        CompleteTransition();
}

}  // namespace bingo
