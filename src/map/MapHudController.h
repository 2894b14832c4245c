#pragma once
#include "ui/BingoCurrencyBar.h"

namespace bingo {

// What lies over the story map: the currencies, and a button for each feature. The buttons look after
// themselves; Root_MapStoryHud has a place for each.
class MapHudController : public Component {
  public:
    Ref<BingoCurrencyBar> CurrencyBar;
    Ref<SceneObject> CurrencyBarSaleButton;  // comes and goes with it

    void ShowCurrencyBar(bool show);  // folders below send OnMapShowCurrencyBar

    void OnEnabled() override;

  private:
    void HandleShowCurrencyBar(const OnMapShowCurrencyBar& asked) { ShowCurrencyBar(asked.Show); }
};

}  // namespace bingo
