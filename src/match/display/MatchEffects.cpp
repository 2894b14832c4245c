#include "match/display/MatchEffects.h"

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/assets/SceneObjectPool.h"
#include "match/BingoDefines.h"

namespace bingo {

FIELDS(SoundWhileShown, SoundId)
FIELDS(ScoreKickerElement, CALL(OnAnimationFinish), label, anim)
FIELDS(FlipperFlycon, iconSprite, iconDaub, LabelValue, Balls, ScaleTo)

void SoundWhileShown::OnEnabled() {
    BingoService::Audio->PlaySfx(SoundId);
}

void SoundWhileShown::OnDisabled() {
    BingoService::Audio->StopSfx(SoundId);
}

// --- Kickers ---

void ScoreKickerElement::SetColour(Colour inside, Colour outside) {
    label->Tint = inside;
    label->Outline = outside;
}

void ScoreKickerElement::Play() {
    Object().SetActive(true);
    anim->Play();
}

ScoreKickerElement* SetKicker(std::string text, SceneObject& parent) {
    SceneObject* const object = BingoService::Pool->SetObject("FlipperCommons.GOLD", parent);
    ScoreKickerElement* const kicker = object ? object->Find<ScoreKickerElement>() : nullptr;
    if (!kicker)
        return nullptr;
    kicker->SetText(std::move(text));
    kicker->Play();
    return kicker;
}

// --- Flights ---

void FlipperFlycon::ShowBonus(std::string_view sprite) {
    iconSprite->Image = sprite;
    iconSprite->Object().SetActive(true);
    iconDaub->Object().SetActive(false);
    LabelValue->Caption.clear();
}

void FlipperFlycon::ShowDaub() {
    iconSprite->Object().SetActive(false);
    iconDaub->Object().SetActive(true);
    iconDaub->SetDaub(true);
    LabelValue->Caption.clear();
}

void FlipperFlycon::ShowBall(int ballValue) {
    ShowBonus(Balls.at(GetColumnOfBall(ballValue)));
    LabelValue->Caption = std::to_string(ballValue);
}

FlipperFlycon* GetFlycon() {
    SceneObject* const object = BingoService::Pool->TakeObject("FlipperFlycon");
    return object ? object->Find<FlipperFlycon>() : nullptr;
}

}  // namespace bingo
