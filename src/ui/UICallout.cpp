#include "ui/UICallout.h"

namespace bingo {

FIELDS(UICallout, LabelCallout, Content, Blocker, CALL(Hide))

void UICallout::ShowAt(Vector2 position, Vector2 offset, const std::string& text, float duration,
                       bool useBlocker) {
    Content->SetWorldPosition(position);
    Content->Position += offset;
    Content->SetActive(true);
    LabelCallout->Caption = text;
    _timeRemaining = duration;
    if (Blocker)
        Blocker->SetActive(useBlocker);
}

void UICallout::Hide() {
    _timeRemaining = 0;
    Content->SetActive(false);
    if (Blocker)
        Blocker->SetActive(false);
}

void UICallout::OnFixedStep() {
    if (_timeRemaining <= 0)
        return;
    _timeRemaining -= float(Clock::StepSeconds);
    if (_timeRemaining <= 0)
        Hide();
}

}  // namespace bingo
