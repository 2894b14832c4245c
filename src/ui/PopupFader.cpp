#include "ui/PopupFader.h"

namespace bingo {

FIELDS(PopupFader, Blocker, Screen)

void PopupFader::Begin() {
    Blocker->SetBlocking(true);
    Screen->FadeIn();
}

void PopupFader::End() {
    Blocker->SetBlocking(false);
    Screen->FadeOut();
}

}  // namespace bingo
