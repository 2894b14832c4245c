#include "gameevent/panel/GameEventCallout.h"

namespace bingo {

FIELDS(GameEventCallout, CALL(Show), CALL(Hide), CALL(HandleOnBlockerClicked), Callout, Blocker, Animation,
       ClipOnShow, ClipOnHide)

void GameEventCallout::Show() {
    Callout->SetActive(true);
    Blocker->SetActive(true);
    Transition(ClipOnShow);
}

void GameEventCallout::Hide() {
    Blocker->SetActive(false);
    Transition(ClipOnHide);
}

void GameEventCallout::Transition(const std::string& clip) {
    Animation->Play(clip);
    _clipInProgress = clip;
}

void GameEventCallout::HandleOnBlockerClicked() {
    if (!_clipInProgress)
        Hide();
}

void GameEventCallout::OnFixedStep() {
    if (!_clipInProgress || Animation->IsPlaying())
        return;
    if (std::exchange(_clipInProgress, {}) == ClipOnHide)
        Callout->SetActive(false);
}

}  // namespace bingo
