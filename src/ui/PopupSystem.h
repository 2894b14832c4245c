#pragma once
#include "ui/PopupBlocker.h"

namespace bingo {

class UIScreen;

// Dims what lies behind it.
class PopupScreen : public Component {
  public:
    float Alpha = 1;
    float DurationIn = 1;  // seconds
    float DurationOut = 1;
    Event<> OnFadeIn, OnFadeOut;  // when it has ended; not for one that another took the place of

    void OnCreated() override { Object().Alpha = 0; }
    void FadeIn() { Fade(Alpha, DurationIn, OnFadeIn); }
    void FadeOut() { Fade(0, DurationOut, OnFadeOut); }
    bool IsFading() const { return _isFading; }

  private:
    void Fade(float alpha, float seconds, const Event<>& ended);
    bool _isFading = false;
};

// The layer in which all popups lie, on a UI root. While there is one, the game behind it is dimmed and out
// of reach.
class PopupSystem : public Component {
  public:
    Ref<PopupScreen> Screen;
    Ref<PopupBlocker> Blocker;             // below the popups
    Ref<PopupBlocker> InteractionBlocker;  // above them; see InteractionBlock

    void OnCreated() override;
    void OnDestroyed() override;

  private:
    void OnStackChanged(const UIScreen&);
    void DisableBlocker();

    bool _isDimmed = false;
    bool _holdsBlocker = false;  // also while the ground grows bright again
};

}  // namespace bingo
