#pragma once
#include "ui/BingoCurrencyBar.h"

namespace bingo {

// The HUD of the story map: the currencies, and the buttons of other features. These work on their own;
// Root_MapStoryHud has a place for each.
class MapHudController : public Component {
  public:
    Ref<BingoCurrencyBar> CurrencyBar;
    Ref<SceneObject> CurrencyBarSaleButton;  // shown and hidden with the bar

    void ShowCurrencyBar(bool show);  // features that can't include this header send OnMapShowCurrencyBar

    void OnEnabled() override;

  private:
    void HandleShowCurrencyBar(const OnMapShowCurrencyBar& asked) { ShowCurrencyBar(asked.Show); }
};

}  // namespace bingo
