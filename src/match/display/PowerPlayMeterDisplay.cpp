#include "match/display/PowerPlayMeterDisplay.h"

#include <algorithm>

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/SceneObjectPool.h"
#include "foundation/StringFormatter.h"
#include "match/BingoGame.h"

namespace bingo {

FIELDS(PowerPlayPicture, PowerPlay, Image)
FIELDS(PowerPlayMeterIconDisplay, Images, Alphas, Pictures, ImageLocked, Icon, ImageCooldown, ActiveAnimation,
       ActiveParticles)
FIELDS(HeatDisplayController, Extents, PercentageRate)
FIELDS(PowerPlayMeterDisplay, CALL(OnClickButtonCurrency), PowerPlayIconGrid, HeatDisplay, Quantity,
       CurrencyButton, DiamondButton, PanelTargetCurrency, PanelTargetHeat, TreatConsumeAnimation)

// --- Icon ---

void PowerPlayMeterIconDisplay::Init(int index) {
    _index = index;
    const PowerPlayMeterIcon& icon = BingoService::Game->PowerPlayMeter.Icons()[index];
    const auto picture = std::ranges::find(Pictures, icon.PowerPlayId, &PowerPlayPicture::PowerPlay);
    Icon->Image = icon.IsLocked ? ImageLocked : picture != Pictures.end() ? picture->Image : "";
}

void PowerPlayMeterIconDisplay::OnFrame() {
    const PowerPlayMeterIcon& icon = BingoService::Game->PowerPlayMeter.Icons()[_index];
    const int state = int(icon.State);
    Button& button = *Object().Find<Button>();
    button.Image = button.DisabledImage = Images.at(state);
    button.IsClickable = icon.State == PowerPlayState::ENABLED;
    Icon->Object().Alpha = Alphas.at(state);
    ImageCooldown->FillAmount = icon.State == PowerPlayState::COOLDOWN ? 1 - icon.Cooldown.Percentage : 0;
    ActiveParticles->SetActive(icon.State == PowerPlayState::ENABLED);
}

void PowerPlayMeterIconDisplay::OnClick() {
    BingoService::Game->PowerPlayMeter.SelectIcon(_index);
}

void PowerPlayMeterIconDisplay::OnCancelled() {
    BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_CANCELED);
    BingoService::Pool->SetObject("VFX_whiff", Object());
}

// --- Heat ---

void HeatDisplayController::OnFrame() {
    _current += (_target - _current) * PercentageRate;
    Object().Find<Sprite>()->FillAmount = Mix(Extents.Min, Extents.Max, _current);
}

// --- Meter ---

void PowerPlayMeterDisplay::InitGameplay(const BingoGame& game) {
    _icons.clear();
    for (int i = 0; i < std::ssize(game.PowerPlayMeter.Icons()); ++i)
        if (SceneObject* const object =
                BingoService::Pool->SetObject("PowerPlayMeterIcon", PowerPlayIconGrid->Object())) {
            _icons.push_back(object->Find<PowerPlayMeterIconDisplay>());
            _icons.back()->Init(i);
        }
    PowerPlayIconGrid->Reposition();
    _heat = 0;
}

void PowerPlayMeterDisplay::OnFrame() {
    const PowerPlayMeter& meter = BingoService::Game->PowerPlayMeter;
    const float heat = meter.HeatCollector.GetPercentage();
    HeatDisplay->UpdateValue(heat);
    if (heat > std::exchange(_heat, heat)) {
        if (heat < 1)
            BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_METER_LEVEL_1);
        else
            for (const char* const sound :
                 {AudioDefs::POWERPLAY_METER_TREATS_FILLED, AudioDefs::POWERPLAY_METER_GENERIC_FILLED})
                BingoService::Audio->PlaySfx(sound);
    }

    const std::int64_t quantity = BingoService::Inventory->GetQuantity(meter.CurrencyMeter);
    Quantity->Caption = Format(quantity);
    CurrencyButton->SetActive(quantity > 0);
    DiamondButton->SetActive(quantity <= 0);
}

void PowerPlayMeterDisplay::OnClickButtonCurrency() {
    BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_METER_TREATS_TAPPED);
}

}  // namespace bingo
