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

    void OnCreated() override { Object().Alpha = 0; }
    void FadeIn() { Fade(Alpha, DurationIn, {}); }
    void FadeOut(std::function<void()> then = {}) { Fade(0, DurationOut, std::move(then)); }
    bool IsFading() const { return _isFading; }

  private:
    void Fade(float alpha, float seconds, std::function<void()> then);
    bool _isFading = false;
};

// The layer in which all popups lie. While there is one, the game behind it is dimmed and out of reach.
class PopupSystem : public Component {
  public:
    Ref<PopupScreen> Screen;
    Ref<PopupBlocker> Blocker;             // below the popups
    Ref<PopupBlocker> InteractionBlocker;  // above them; see InteractionBlock

    void OnCreated() override;
    void OnDestroyed() override;

  private:
    void OnStackChanged(const UIScreen&);
    bool _isDimmed = false;
};

}  // namespace bingo
