#include "collection/wheel/CollectionWheelSpinner.h"

#include <cmath>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/scene/ServiceArt.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(CollectionWheelSpinner, spinnerTransform, startAnim, slowAnim, wheelPointerAnimator, PegSound, Lamps,
       LampRateAtRest, LampRateSpinning, minSpeed, friction, stopSpeedThreshold, tweenToStopTime)
FIELDS(WheelSpinButton, CostIcon, CostLabel, ButtonLabel, Spinner, WaitingSpinner, CostIconAnim)

namespace {

constexpr auto StepSeconds = float(Clock::StepSeconds);

float Wrap(float degrees) {
    return degrees - 360 * std::floor(degrees / 360);
}

}  // namespace

void CollectionWheelSpinner::SpinButtonPress() {
    if (IsSpinning())
        return;
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    OnSpinPress.Raise();
}

void CollectionWheelSpinner::OnStart() {
    StopTweens(*spinnerTransform);  // left from a forced stop
    _speed = minSpeed;
    ShowPhase(Phase::Locked);
}

void CollectionWheelSpinner::BeginStop(int targetSection) {
    _targetSection = targetSection;
    ShowPhase(Phase::Aiming);
}

void CollectionWheelSpinner::ForceStop() {
    ResetSpinner();
    SettleOn(GetCurrentSection(), {});
}

void CollectionWheelSpinner::ResetSpinner() {
    _speed = 0;
    ShowPhase(Phase::AtRest);
}

int CollectionWheelSpinner::GetCurrentSection() const {
    return int(std::nearbyint((360 - GetAngle()) / SectionDegrees));
}

void CollectionWheelSpinner::OnFixedStep() {
    // Braking begins within the next turn, where it will end just short of the target. So the wheel
    // creeps for about a section at most.
    if (_phase == Phase::Aiming &&
        GetDegreesToTarget(GetAngle() + GetBrakingDegrees()) <= _speed * StepSeconds + 1)
        ShowPhase(Phase::Braking);
    if (_phase == Phase::Braking) {
        _speed -= _speed * friction * StepSeconds;
        if (_speed < stopSpeedThreshold)
            ShowPhase(Phase::Creeping);
    }
    if (_phase == Phase::Creeping && GetCurrentSection() == _targetSection) {
        _speed = 0;
        ShowPhase(Phase::Settling);
        SettleOn(_targetSection, [this] { ResetSpinner(); });
    }
    if (_speed != 0)
        Turn(_speed * StepSeconds);
}

float CollectionWheelSpinner::GetAngle() const {
    return Wrap(spinnerTransform->Rotation);
}

float CollectionWheelSpinner::GetBrakingDegrees() const {
    return friction > 0 ? std::max(_speed - stopSpeedThreshold, 0.0f) * (1 / friction - StepSeconds) : 0;
}

// Returns the degrees to just before the peg where the target section begins.
float CollectionWheelSpinner::GetDegreesToTarget(float fromAngle) const {
    constexpr float Margin = 3;
    return Wrap(-SectionDegrees * (float(_targetSection) + 0.5f) - Margin - fromAngle);
}

void CollectionWheelSpinner::Turn(float degrees) {
    const int before = GetCurrentSection() % SectionCount;
    spinnerTransform->Rotation = Wrap(spinnerTransform->Rotation + degrees);
    if (GetCurrentSection() % SectionCount == before)
        return;
    wheelPointerAnimator->Play();
    BingoService::Audio->PlaySfx(PegSound);
}

void CollectionWheelSpinner::SettleOn(int section, std::function<void()> then) {
    // At 360 degrees, which wraps to 0, section 0 would count as 16.
    const float middle = section == 0 ? 359.9f : 360 - SectionDegrees * float(section);
    spinnerTransform->Rotation = GetAngle();
    StartTween<TweenRotation>(*spinnerTransform, tweenToStopTime, middle, Easing::BounceIn).Then =
        std::move(then);
}

void CollectionWheelSpinner::ShowPhase(Phase phase) {
    _phase = phase;
    const bool isSlow = phase == Phase::Creeping || phase == Phase::Settling;
    startAnim->SetActive(IsSpinning() && !isSlow);
    slowAnim->SetActive(isSlow);
    Lamps->Rate = IsSpinning() ? LampRateSpinning : LampRateAtRest;
}

void WheelSpinButton::ShowCost(const std::string& captionKey, std::int64_t itemDefId, std::int64_t number) {
    ButtonLabel->Caption = BingoService::Localization->Get(captionKey);
    CostIcon->Image = BingoService::Art->GetSpriteNameByItemDefId(itemDefId);
    CostLabel->Caption = std::to_string(number);
    if (const std::int64_t last = std::exchange(_lastCostItemDefId, itemDefId); last > 0 && last != itemDefId)
        CostIconAnim->Play();
}

}  // namespace bingo
