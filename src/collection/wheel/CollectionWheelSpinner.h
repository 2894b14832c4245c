#pragma once
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"
#include "ui/Buttons.h"

namespace bingo {

// The turning of the wheel, against the clock; it knows nothing of prices and prizes. It holds its speed
// until it is told where to stop, slows down, creeps into that section and settles in its middle.
class CollectionWheelSpinner : public Component {
  public:
    static constexpr int SectionCount = 16;
    static constexpr float SectionDegrees = 360.0f / SectionCount;

    Ref<SceneObject> spinnerTransform;     // what turns; section s is on top at 360 - 22.5 s degrees
    Ref<SceneObject> startAnim, slowAnim;  // shown while it is fast, and while it creeps
    Ref<ClipPlayer> wheelPointerAnimator;  // plays at each peg
    std::string PegSound;
    Ref<LoadingSpinnerController> Lamps;
    float LampRateAtRest = 0, LampRateSpinning = 0;

    float minSpeed = 600;           // held; all speeds in degrees a second
    float friction = 1;             // the share of its speed that it loses in a second
    float stopSpeedThreshold = 30;  // it creeps below this
    float tweenToStopTime = 0.5f;   // seconds

    Event<> OnSpinPress;  // its owner answers with OnStart, or lets it stand

    void SpinButtonPress();  // does nothing during a spin
    void OnStart();
    void BeginStop(int targetSection);
    void ForceStop();  // on the nearest section
    void ResetSpinner();

    bool IsSpinning() const { return _phase != Phase::AtRest; }  // until it rests on its target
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

// Sets the wheel off, and tells what that costs.
class WheelSpinButton : public Component {
  public:
    Ref<Sprite> CostIcon;
    Ref<Label> CostLabel, ButtonLabel;
    Ref<CollectionWheelSpinner> Spinner;
    Ref<UiButtonSpinner> WaitingSpinner;
    Ref<ClipPlayer> CostIconAnim;  // plays when the cost is in another item than before

    void ShowCost(const std::string& captionKey, std::int64_t itemDefId, std::int64_t number);
    void OnClick() override { Spinner->SpinButtonPress(); }

  private:
    std::int64_t _lastCostItemDefId = 0;
};

}  // namespace bingo
