#pragma once
#include "match/display/MatchPanels.h"

namespace bingo {

// How a power play looks, by its id.
struct PowerPlayPicture {
    std::int64_t PowerPlay = 0;
    std::string Image;
};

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
    List<PowerPlayPicture> Pictures;
    std::string ImageLocked;
    Ref<Sprite> Icon;
    Ref<Sprite> ImageCooldown;  // lies over it, the less the longer it has cooled
    Ref<ClipPlayer> ActiveAnimation;
    Ref<SceneObject> ActiveParticles;

  private:
    int _index = 0;
};

// Heat that rises like in a thermometer.
class HeatDisplayController : public Component {
  public:
    void UpdateValue(float percentage) { _target = percentage; }
    void OnFrame() override;

    Range Extents{0, 1};          // the share of the picture that shows without heat, and with all of it
    float PercentageRate = 0.1F;  // of the way that is left, in each frame

  private:
    float _target = 0;
    float _current = 0;
};

// The power plays, the heat that they need and the treats that they cost.
class PowerPlayMeterDisplay : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnFrame() override;
    void OnClickButtonCurrency();

    PowerPlayMeterIconDisplay* GetIcon(int index) const {  // none when the template is missing
        return index < std::ssize(_icons) ? _icons[index].Get() : nullptr;
    }
    void ShowCompleted() { TreatConsumeAnimation->Play(); }

    Ref<Grid> PowerPlayIconGrid;
    Ref<HeatDisplayController> HeatDisplay;
    Ref<Label> Quantity;
    Ref<SceneObject> CurrencyButton, DiamondButton;         // the second one when there is nothing left
    Ref<SceneObject> PanelTargetCurrency, PanelTargetHeat;  // where they fly to
    Ref<ClipPlayer> TreatConsumeAnimation;

  private:
    std::vector<Ref<PowerPlayMeterIconDisplay>> _icons;
    float _heat = 0;
};

}  // namespace bingo
