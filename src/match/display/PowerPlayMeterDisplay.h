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
    List<float> Alphas;        // of what it shows, likewise
    std::string ImageLocked;
    Ref<PowerPlayIcon> Icon;
    Ref<Sprite> ImageCooldown;  // lies over it, the less the longer it has cooled
    Ref<ClipPlayer> ActiveAnimation;
    Ref<Particles> ActiveParticles;

    // These may be missing.
    Ref<CharacterAvatar> PanelCharacter;  // the animal that it belongs to, grey unless it can be used
    Ref<SceneObject> ImageCurrency;       // its price, while it can be used
    Ref<SceneObject> Activated;           // while it is at work

  private:
    void ShowState(const PowerPlayMeterIcon& icon);

    int _index = 0;
    PowerPlayState _state = PowerPlayState::DISABLED;
};

// Heat that rises like in a thermometer.
class HeatDisplayController : public Component {
  public:
    void UpdateValue(float percentage);
    void OnFrame() override;

    Range Extents{0, 1};          // the share of the picture that shows without heat, and with all of it
    float PercentageRate = 0.1F;  // of the way that is left, in each frame
    float PercentageTarget = 0, PercentageCurrent = 0;
};

// On a button that offers more of a currency: it comes to life when the player has none left.
class PowerPlayCurrencyButtonDisplay : public Component {
  public:
    void SelectPurchaseCurrency();

    void OnFrame() override;
    void OnDisabled() override { _purchaseEnabled = false; }

    std::int64_t CurrencyID = 0;
    Ref<ClipPlayer> ButtonAnim;  // both may be missing
    Ref<Particles> ButtonParticle;

  private:
    bool _purchaseEnabled = false;
};

// The power plays, the heat that they need and the treats that they cost. A template has those parts that it
// wants to show.
class PowerPlayMeterDisplay : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;
    void OnClickButtonCurrency();

    PowerPlayMeterIconDisplay* GetIcon(int index) const {  // none when the template is missing
        return index < std::ssize(_icons) ? _icons[index].Get() : nullptr;
    }
    void ShowCompleted();
    void RefuseIcon(int index);  // says that its animal finds nothing to do

    Ref<Grid> PowerPlayIconGrid;
    Ref<HeatDisplayController> HeatDisplay;
    Ref<Particles> MeterReadyParticles;
    Ref<SceneObject> CurrencyButton;
    Ref<PowerPlayCurrencyButtonDisplay> DiamondButton;      // in its place when there is nothing left
    Ref<SceneObject> PanelTargetCurrency, PanelTargetHeat;  // where they fly to
    Ref<ClipPlayer> TreatConsumeAnimation;
    Ref<UICallout> Callout;
    Ref<DisplayInventoryQuantity> Quantity;  // that the player has of the currency

  private:
    void ShowHeat(float percentage);
    void ShowCurrency(std::int64_t quantity);

    std::vector<Ref<PowerPlayMeterIconDisplay>> _icons;
    float _heat = 0;
};

}  // namespace bingo
