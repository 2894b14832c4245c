#pragma once
#include "ui/PopupSystem.h"

namespace bingo {

// Darkens everything behind the popups while one scene replaces another:
//
//     PopupFader& fader = *BingoService::Service->FindObject<PopupFader>();
//     fader.Begin();
//     while (fader.IsFading())
//         co_await NextStep();
class PopupFader : public Component {
  public:
    Ref<PopupBlocker> Blocker;
    Ref<PopupScreen> Screen;

    void Begin();  // blocks touches at once
    void End();    // unblocks touches at once, before the screen is bright
    bool IsFading() const { return Screen->IsFading(); }
};

}  // namespace bingo
