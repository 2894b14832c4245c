#pragma once
#include "ui/PopupSystem.h"

namespace bingo {

// Darkens the whole screen while one scene takes the place of another:
//
//     PopupFader& fader = *BingoService::Service->FindObject<PopupFader>();
//     fader.Begin();
//     while (fader.IsFading())
//         co_await NextStep();
class PopupFader : public Component {
  public:
    Ref<PopupBlocker> Blocker;
    Ref<PopupScreen> Screen;

    void Begin();  // nothing can be touched from now on
    void End();    // all can, before it is bright again
    bool IsFading() const { return Screen->IsFading(); }
};

}  // namespace bingo
