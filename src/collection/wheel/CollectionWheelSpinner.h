#pragma once
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "ui/Buttons.h"

namespace bingo {

// The turning of the wheel, without prices and prizes. It turns anticlockwise at full speed. After BeginStop
// it soon brakes, creeps into the target section and settles in its middle.
class CollectionWheelSpinner : public Component {
  public:
    static constexpr int SectionCount = 16;
    static constexpr float SectionDegrees = 360.0f / SectionCount;

    Ref<SceneObject> spinnerTransform;     // the part that turns; section s is on top at 360 - 22.5 s degrees
    Ref<SceneObject> startAnim, slowAnim;  // shown while it is fast, and while it creeps
    Ref<ClipPlayer> wheelPointerAnimator;  // plays at each peg
    std::string PegSound;
    Ref<LoadingSpinnerController> Lamps;
    float LampRateAtRest = 0, LampRateSpinning = 0;

    float minSpeed = 600;           // held until it brakes; all speeds are in degrees per second
    float friction = 1;             // braking per second, as a share of the current speed
    float stopSpeedThreshold = 30;  // the wheel creeps below this speed
    float tweenToStopTime = 0.5f;   // seconds

    Event<> OnSpinPress;  // the owner calls OnStart to spin, or does nothing

    void SpinButtonPress();  // does nothing during a spin
    void OnStart();
    void BeginStop(int targetSection);
    void ForceStop();  // on the nearest section
    void ResetSpinner();

    bool IsSpinning() const { return _phase != Phase::AtRest; }  // until it has settled
    int GetCurrentSection() const;                               // 16 for the second half of section 0

    void OnFixedStep() override;

  private:
    enum class Phase { AtRest, Locked, Aiming, Braking, Creeping, Settling };

    float GetAngle() const;
    float GetBrakingDegrees() const;
    float GetDegreesToTarget(float fromAngle) const;
    void Turn(float degrees);
    void SettleOn(int section, std::function<void()> then);
    void ShowPhase(Phase phase);

    Phase _phase = Phase::AtRest;
    float _speed = 0;
    int _targetSection = 0;
};

// The button that spins the wheel, and shows the price or the number of free spins.
class WheelSpinButton : public Component {
  public:
    Ref<Sprite> CostIcon;
    Ref<Label> CostLabel, ButtonLabel;
    Ref<CollectionWheelSpinner> Spinner;
    Ref<UiButtonSpinner> WaitingSpinner;
    Ref<ClipPlayer> CostIconAnim;  // plays when the price changes to another item

    void ShowCost(const std::string& captionKey, std::int64_t itemDefId, std::int64_t number);
    void OnClick() override { Spinner->SpinButtonPress(); }

  private:
    std::int64_t _lastCostItemDefId = 0;
};

}  // namespace bingo
