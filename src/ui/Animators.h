#pragma once
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Particles.h"

namespace bingo {

// Components that animate the objects of templates.

// Whether positions are in the units of the scene or of the object's parent.
ENUM(Space, World, Self)

// Moves, turns, scales and tints its object by curves, which run from 0 to 1. It starts from the object's own
// position, so the same animation fits anywhere:
//
//     <Sprite Image="cloud" With="CustomAnimationScript" Duration="9" XPosition="0 0, 0.5 40, 1 0"/>
class CustomAnimationScript : public Component {
  public:
    float Duration = 1;  // seconds
    float StartDelay = 0;
    float StartTime = 0;  // skipped in the first run, so that neighbours aren't in step
    bool Loop = true;
    bool PlayBackwards = false;
    bool ResetOnEnable = true;     // if false, it continues from where it was when hidden
    bool TimeIndependent = false;  // runs in real time, even if the game's time is slowed or stopped
    bool IsRelative = true;        // if false, the curves give absolute values
    bingo::Space Space = Space::Self;

    // Curves without keys change nothing. A curve for one axis of the position or scale also resets the
    // other.
    Curve XPosition, YPosition, ZRotation;   // added to the object's own position and rotation
    Curve Grow, XScale, YScale, Fade;        // multiply the object's scale (Grow: both axes) and alpha
    bingo::Gradient Gradient;                // tints the widget of its object
    Curve UOffset, VOffset, UScale, VScale;  // the visible part of the object's texture

    void Reset();  // restarts the animation

    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;

  protected:
    virtual void Evaluate(float factor);

  private:
    Vector2 _position, _scale{1, 1};  // of the object without the animation
    float _rotation = 0, _alpha = 1;
    double _seconds = 0;
    double _lastRealTime = 0;
    bool _isPlaying = true;
};

// A sine wave around Offset.
struct Wave {
    float Amplitude = 0;
    float Frequency = 0;  // radians per second
    float Phase = 0;      // seconds
    float Offset = 0;
    float NoiseAmp = 0;  // maximum of the random value added in each frame

    float At(double seconds) const;
};

ENUM(VectorType, Position, Rotation, Scale)

// Makes its object bob, rock or tremble for ever:
//
//     <Sprite Image="icon-firefly" With="PosBehaviourMod" OffsetOnAwake="true" Y.Amplitude="8"
//     Y.Frequency="3"/>
class PosBehaviourMod : public Component {
  public:
    bingo::VectorType VectorType = VectorType::Position;
    Wave X, Y, Z;                // Z is the rotation
    bool OffsetOnAwake = false;  // X and Y swing around the object's own position

    void OnCreated() override;
    void OnFrame() override;

  private:
    double _seconds = 0;
};

// Restarts the tweens of its object whenever it is shown.
class ResetTweensOnEnable : public Component {
  public:
    bool WithChildren = false;

    void OnEnabled() override;
};

// Fades its object in as Target turns faster, such as the blur over a wheel.
class UiAlphaByRotationZ : public Component {
  public:
    Ref<SceneObject> Target;
    float Strength = 0.1f;  // alpha for each degree turned in a step

    void OnStarted() override;
    void OnFixedStep() override;

  private:
    float _last = 0;
};

// Emits the particles of its object only while StateObject is shown. Existing particles fly on.
class SetEmissionFromState : public Component {
  public:
    Ref<SceneObject> StateObject;
    bool Invert = false;

    void OnFixedStep() override;
};

// Shows a random child of its object.
class ActivateRandomChild : public Component {
  public:
    std::int32_t DebugIndex = -1;  // shows this child instead, to inspect it
    bool DebugDisable = false;     // leaves all children as they are

    void OnCreated() override;
};

// Highlights a label when OnChange reports that its text has changed.
class UILabelAnimation : public Component {
  public:
    Ref<bingo::Particles> Particles;
    Ref<ClipPlayer> Anim;  // plays its first clip

    void OnChange();
};

}  // namespace bingo
