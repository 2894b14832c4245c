#pragma once
#include "match/PowerPlayMeter.h"
#include "match/display/MatchPanels.h"
#include "ui/CharacterAvatar.h"
#include "ui/DisplayInventoryQuantity.h"
#include "ui/PowerPlayIcon.h"
#include "ui/UICallout.h"

namespace bingo {

// A slot of the meter, on the button that fires its power play.
class PowerPlayMeterIconDisplay : public Component {
  public:
    void Init(int index);
    void ShowNotification() { ActiveAnimation->Play(); }
    void OnCancelled();

    void OnFrame() override;
    void OnClick() override;

    List<std::string> Images;  // of the button, by PowerPlayState
    List<float> Alphas;        // of its picture, by PowerPlayState
    std::string ImageLocked;
    Ref<PowerPlayIcon> Icon;
    Ref<Sprite> ImageCooldown;  // covers the icon, and shrinks during the cooldown
    Ref<ClipPlayer> ActiveAnimation;
    Ref<Particles> ActiveParticles;

    // Optional parts.
    Ref<CharacterAvatar> PanelCharacter;  // its character, grey unless the power play is ready or runs
    Ref<SceneObject> ImageCurrency;       // its price, shown while it is ready or runs
    Ref<SceneObject> Activated;           // shown while the power play runs

  private:
    void ShowState(const PowerPlayMeterIcon& icon);

    int _index = 0;
    PowerPlayState _state = PowerPlayState::DISABLED;
};

// Shows the heat like a thermometer.
class HeatDisplayController : public Component {
  public:
    void UpdateValue(float percentage);
    void OnFrame() override;

    Range Extents{0, 1};          // how much of the picture shows without heat, and at full heat
    float PercentageRate = 0.1F;  // of the remaining distance, per frame
    float PercentageTarget = 0, PercentageCurrent = 0;
};

// Controls a button that sells a currency: enables and animates it while the player has none left.
class PowerPlayCurrencyButtonDisplay : public Component {
  public:
    void SelectPurchaseCurrency();

    void OnFrame() override;
    void OnDisabled() override { _purchaseEnabled = false; }

    std::int64_t CurrencyID = 0;
    Ref<ClipPlayer> ButtonAnim;  // optional, like ButtonParticle
    Ref<Particles> ButtonParticle;

  private:
    bool _purchaseEnabled = false;
};

// Displays the power plays, the heat that they need and the currency that they cost. Each part is optional.
class PowerPlayMeterDisplay : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;
    void OnClickButtonCurrency();

    PowerPlayMeterIconDisplay* GetIcon(int index) const {  // null if it isn't shown
        return index < std::ssize(_icons) ? _icons[index].Get() : nullptr;
    }
    void ShowCompleted();
    void RefuseIcon(int index);  // says that its character finds nothing to do

    Ref<Grid> PowerPlayIconGrid;
    Ref<HeatDisplayController> HeatDisplay;
    Ref<Particles> MeterReadyParticles;
    Ref<SceneObject> CurrencyButton;
    Ref<PowerPlayCurrencyButtonDisplay> DiamondButton;  // replaces CurrencyButton when no currency is left
    Ref<SceneObject> PanelTargetCurrency, PanelTargetHeat;  // where icons fly to
    Ref<ClipPlayer> TreatConsumeAnimation;
    Ref<UICallout> Callout;
    Ref<DisplayInventoryQuantity> Quantity;  // how much of the currency the player has

  private:
    void ShowHeat(float percentage);
    void ShowCurrency(std::int64_t quantity);

    std::vector<Ref<PowerPlayMeterIconDisplay>> _icons;
    float _heat = 0;
};

}  // namespace bingo
