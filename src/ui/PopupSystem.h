#pragma once
#include "ui/PopupBlocker.h"

namespace bingo {

class UIScreen;

// A shade that dims everything behind it.
class PopupScreen : public Component {
  public:
    float Alpha = 1;
    float DurationIn = 1;  // seconds
    float DurationOut = 1;
    Event<> OnFadeIn, OnFadeOut;  // raised when a fade has ended, unless another one replaced it

    void OnCreated() override { Object().Alpha = 0; }
    void FadeIn() { Fade(Alpha, DurationIn, OnFadeIn); }
    void FadeOut() { Fade(0, DurationOut, OnFadeOut); }
    bool IsFading() const { return _isFading; }

  private:
    void Fade(float alpha, float seconds, const Event<>& ended);
    bool _isFading = false;
};

// The layer of all popups, on a UI root. While a popup is open, the game behind it is dimmed and blocked.
class PopupSystem : public Component {
  public:
    Ref<PopupScreen> Screen;
    Ref<PopupBlocker> Blocker;             // below the popups
    Ref<PopupBlocker> InteractionBlocker;  // above the popups; see InteractionBlock

    void OnCreated() override;
    void OnDestroyed() override;

  private:
    void OnStackChanged(const UIScreen&);
    void DisableBlocker();

    bool _isDimmed = false;
    bool _holdsBlocker = false;  // true until the game is fully bright again
};

}  // namespace bingo
