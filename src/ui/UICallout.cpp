#include "ui/UICallout.h"

namespace bingo {

FIELDS(UICallout, LabelCallout, Content)

void UICallout::ShowAt(Vector2 position, Vector2 offset, const std::string& text, float duration,
                       bool hidesAtTouch) {
    Content->SetWorldPosition(position);
    Content->Position += offset;
    Content->SetActive(true);
    LabelCallout->Caption = text;
    _timeRemaining = duration;
    _hidesAtTouch = hidesAtTouch;
}

void UICallout::Hide() {
    _timeRemaining = 0;
    Content->SetActive(false);
}

void UICallout::OnEnabled() {
    ListenTo(Object().Owner().Touch.Pressed, {this, &UICallout::OnPressedAnywhere});
}

void UICallout::OnPressedAnywhere(const Finger&) {
    if (_hidesAtTouch)
        Hide();
}

void UICallout::OnFixedStep() {
    if (_timeRemaining <= 0)
        return;
    _timeRemaining -= float(Clock::StepSeconds);
    if (_timeRemaining <= 0)
        Hide();
}

}  // namespace bingo
