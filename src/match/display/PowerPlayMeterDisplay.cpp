#include "match/display/PowerPlayMeterDisplay.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/TutorialEvent.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "match/BingoGame.h"
#include "player/CollectionItems.h"
#include "store/screen/PopupStore.h"

namespace bingo {

FIELDS(PowerPlayMeterIconDisplay, Images, Alphas, ImageLocked, Icon, ImageCooldown, ActiveAnimation,
       ActiveParticles, PanelCharacter, ImageCurrency, Activated)
FIELDS(HeatDisplayController, Extents, PercentageRate)
FIELDS(PowerPlayCurrencyButtonDisplay, CALL(SelectPurchaseCurrency), CurrencyID, ButtonAnim, ButtonParticle)
FIELDS(PowerPlayMeterDisplay, CALL(OnClickButtonCurrency), PowerPlayIconGrid, HeatDisplay,
       MeterReadyParticles, CurrencyButton, DiamondButton, PanelTargetCurrency, PanelTargetHeat,
       TreatConsumeAnimation, Callout, Quantity)

namespace {

void AskForCurrency() {
    BingoService::EventBus->Send(OnTutorialEvent{"PPBuyCurrencySelected"});
    BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_METER_TREATS_TAPPED);
    BingoPopup::ShowStore(StoreGroup::Treats);
}

void PlayFillSound(float percentage) {
    if (percentage < 1) {
        BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_METER_LEVEL_1);
        return;
    }
    BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_METER_TREATS_FILLED);
    BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_METER_GENERIC_FILLED);
}

}  // namespace

// --- Icon ---

void PowerPlayMeterIconDisplay::Init(int index) {
    _index = index;
    Object().Name = fmt::format("PowerPlayMeterIcon_{}", index + 1);
    const PowerPlayMeterIcon& icon = BingoService::Game->PowerPlayMeter.Icons().at(index);
    Icon->ShowPowerPlay(icon.PowerPlayId);
    if (icon.IsLocked)
        Icon->Image = ImageLocked;
    if (PanelCharacter) {
        const bool hasOwner = icon.CharacterId > 0;
        PanelCharacter->Object().SetActive(hasOwner);
        if (hasOwner) {
            PanelCharacter->SetFace(icon.CharacterId,
                                    CharacterAvatarMaster::Emotion(BingoService::Art->EmotionRescued));
            PanelCharacter->SetFacing(CharacterAvatar::Facing::Left);
            PanelCharacter->SetOverlay(BingoService::Art->SpriteOverlayPowerPlay);
        }
    }
    ActiveAnimation->Rewind();
    ShowState(icon);
}

void PowerPlayMeterIconDisplay::OnFrame() {
    const PowerPlayMeterIcon& icon = BingoService::Game->PowerPlayMeter.Icons().at(_index);
    if (icon.State != _state)
        ShowState(icon);
    ImageCooldown->FillAmount = _state == PowerPlayState::COOLDOWN ? 1 - icon.Cooldown.Percentage : 0;
}

void PowerPlayMeterIconDisplay::ShowState(const PowerPlayMeterIcon& icon) {
    _state = icon.State;
    const bool isUsable = _state == PowerPlayState::ENABLED || _state == PowerPlayState::ACTIVATED;
    Button& button = *Object().Find<Button>();
    button.Image = button.DisabledImage = Images.at(int(_state));
    button.IsClickable = isUsable;
    Icon->Object().Alpha = Alphas.at(int(_state));
    ActiveParticles->IsEmitting = _state == PowerPlayState::ENABLED;
    if (ImageCurrency)
        ImageCurrency->SetActive(isUsable);
    if (Activated)
        Activated->SetActive(_state == PowerPlayState::ACTIVATED);
    if (!PanelCharacter)
        return;
    const ServiceArt& art = *BingoService::Art;
    PanelCharacter->SetPartsStyle(isUsable ? art.ShaderColour : art.ShaderGreyscale, Colour());
    PanelCharacter->SetBackgroundColour(
        isUsable ? art.GetColorByCharacterId(icon.CharacterId, "CC_IR", art.ColourCharacterTeamUnlocked)
                 : art.ColourCharacterBackgroundLost);
    PanelCharacter->Object().Alpha = Icon->Object().Alpha;
}

void PowerPlayMeterIconDisplay::OnClick() {
    BingoService::Game->PowerPlayMeter.SelectIcon(_index);
}

void PowerPlayMeterIconDisplay::OnCancelled() {
    BingoService::Audio->PlaySfx(AudioDefs::POWERPLAY_CANCELED);
    BingoService::Pool->SetObject("VFX_whiff", Object());
}

// --- Heat ---

void HeatDisplayController::UpdateValue(float percentage) {
    PercentageTarget = std::clamp(percentage, 0.0F, 1.0F);
}

void HeatDisplayController::OnFrame() {
    PercentageCurrent = Mix(PercentageCurrent, PercentageTarget, PercentageRate);
    Object().Find<Sprite>()->FillAmount = Mix(Extents.Min, Extents.Max, PercentageCurrent);
}

// --- Currency ---

void PowerPlayCurrencyButtonDisplay::OnFrame() {
    const bool isEnabled = BingoService::Inventory->GetQuantity(CurrencyID) <= 0;
    Object().Find<Button>()->IsClickable = isEnabled;
    if (std::exchange(_purchaseEnabled, isEnabled) == isEnabled)
        return;  // restarted in every frame, the animation would never move
    if (ButtonAnim && isEnabled)
        ButtonAnim->Play();
    if (ButtonParticle)
        isEnabled ? ButtonParticle->Play() : ButtonParticle->Stop();
}

void PowerPlayCurrencyButtonDisplay::SelectPurchaseCurrency() {
    AskForCurrency();
}

// --- Meter ---

void PowerPlayMeterDisplay::InitGameplay(const BingoGame& game) {
    _heat = 0;
    if (HeatDisplay)
        HeatDisplay->PercentageCurrent = 0;
    if (DiamondButton)
        DiamondButton->CurrencyID = game.PowerPlayMeter.CurrencyMeter;
    if (Quantity) {
        Quantity->itemID = std::int32_t(game.PowerPlayMeter.CurrencyMeter);
        Quantity->UpdateLabel(true);
    }

    _icons.clear();
    if (!PowerPlayIconGrid)
        return;
    constexpr float Places = 3;  // more icons are shrunk to fit
    const auto count = float(game.PowerPlayMeter.Icons().size());
    PowerPlayIconGrid->Object().Scale = Vector2{1, 1} * std::min(1.0F, Places / count);
    for (int i = 0; i < std::ssize(game.PowerPlayMeter.Icons()); ++i)
        if (SceneObject* const object =
                BingoService::Pool->SetObject("PowerPlayMeterIcon", PowerPlayIconGrid->Object())) {
            _icons.push_back(object->Find<PowerPlayMeterIconDisplay>());
            _icons.back()->Init(i);
        }
    PowerPlayIconGrid->Reposition();
}

void PowerPlayMeterDisplay::OnFrame() {
    const BingoGame& game = *BingoService::Game;
    if (!game.Tuning)
        return;  // no match has been set up yet
    ShowHeat(game.PowerPlayMeter.HeatCollector.GetPercentage());
    ShowCurrency(BingoService::Inventory->GetQuantity(game.PowerPlayMeter.CurrencyMeter));
    if (MeterReadyParticles)
        MeterReadyParticles->IsEmitting = game.PowerPlayMeter.IsEffectReady();
}

void PowerPlayMeterDisplay::ShowHeat(float percentage) {
    if (HeatDisplay)
        HeatDisplay->UpdateValue(percentage);
    if (percentage > std::exchange(_heat, percentage))
        PlayFillSound(percentage);
}

void PowerPlayMeterDisplay::ShowCurrency(std::int64_t quantity) {
    if (CurrencyButton)
        CurrencyButton->SetActive(quantity > 0);
    if (DiamondButton)
        DiamondButton->Object().SetActive(quantity <= 0);
}

void PowerPlayMeterDisplay::ShowCompleted() {
    if (TreatConsumeAnimation)
        TreatConsumeAnimation->Play();
}

void PowerPlayMeterDisplay::RefuseIcon(int index) {
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_TAP_INVALID);
    const PowerPlayMeterIconDisplay* const icon = GetIcon(index);
    if (!icon || !Callout)
        return;
    const std::int64_t characterId = BingoService::Game->PowerPlayMeter.Icons().at(index).CharacterId;
    const BingoLocalization& texts = *BingoService::Localization;
    const std::string name = texts.Get(CollectionItems::GetCharacterNameKey(characterId));
    constexpr float Seconds = 2.5F;
    Callout->ShowAt(icon->Object().WorldPosition(), {0, -50},
                    texts.Get("Match_PowerPlay_Nothing", {{"[name]", name}}), Seconds, true);
}

void PowerPlayMeterDisplay::OnClickButtonCurrency() {
    AskForCurrency();
}

}  // namespace bingo
