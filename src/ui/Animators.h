#pragma once
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Particles.h"

namespace bingo {

// Components that templates use to bring things to life.

// In whose units a place is meant: those of the scene, or those of its object's parent.
ENUM(Space, World, Self)

// Moves, turns, sizes and colours its object by curves, which run from 0 to 1. It starts from where the
// object is, so the same one fits any place:
//
//     <Sprite Image="cloud" With="CustomAnimationScript" Duration="9" XPosition="0 0, 0.5 40, 1 0"/>
class CustomAnimationScript : public Component {
  public:
    float Duration = 1;  // seconds
    float StartDelay = 0;
    float StartTime = 0;  // into its first run, so that neighbours don't keep step
    bool Loop = true;
    bool PlayBackwards = false;
    bool ResetOnEnable = true;     // else it goes on where it was hidden
    bool TimeIndependent = false;  // goes on at its own pace while the game's time is slowed or stopped
    bool IsRelative = true;        // else the curves are all that counts
    bingo::Space Space = Space::Self;

    // Those without keys change nothing.
    Curve XPosition, YPosition, ZRotation;   // added to its own
    Curve Grow, XScale, YScale, Fade;        // times its scale, both ways or one, and its alpha
    bingo::Gradient Gradient;                // tints the widget beside it
    Curve UOffset, VOffset, UScale, VScale;  // the part of the texture beside it that shows

    void Reset();  // to its start

    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;

  protected:
    virtual void Evaluate(float factor);

  private:
    Vector2 _position, _scale{1, 1};  // of the object by itself
    float _rotation = 0, _alpha = 1;
    double _seconds = 0;
    double _lastRealTime = 0;
    bool _isPlaying = true;
};

// A sine round its offset.
struct Wave {
    float Amplitude = 0;
    float Frequency = 0;  // radians a second
    float Phase = 0;      // seconds
    float Offset = 0;
    float NoiseAmp = 0;  // up to so much more, by chance, in each frame

    float At(double seconds) const;
};

ENUM(VectorType, Position, Rotation, Scale)

// Lets its object bob, rock or tremble for ever:
//
//     <Sprite Image="icon-firefly" With="PosBehaviourMod" OffsetOnAwake="true" Y.Amplitude="8"
//     Y.Frequency="3"/>
class PosBehaviourMod : public Component {
  public:
    bingo::VectorType VectorType = VectorType::Position;
    Wave X, Y, Z;                // Z is the rotation
    bool OffsetOnAwake = false;  // X and Y swing round the object's own position

    void OnCreated() override;
    void OnFrame() override;

  private:
    double _seconds = 0;
};

// Plays the tweens of its object from their start each time that it is shown.
class ResetTweensOnEnable : public Component {
  public:
    bool WithChildren = false;

    void OnEnabled() override;
};

// Shows its object the more the faster something turns, such as the blur of a wheel.
class UiAlphaByRotationZ : public Component {
  public:
    Ref<SceneObject> Target;
    float Strength = 0.1f;  // of the alpha, for each degree in a step

    void OnStarted() override;
    void OnFixedStep() override;

  private:
    float _last = 0;
};

// Lets the particles beside it come only while something is shown. Those that fly already go on.
class SetEmissionFromState : public Component {
  public:
    Ref<SceneObject> StateObject;
    bool Invert = false;

    void OnFixedStep() override;
};

// Shows one of its object's children, whichever comes.
class ActivateRandomChild : public Component {
  public:
    std::int32_t DebugIndex = -1;  // that one instead, to look at it
    bool DebugDisable = false;     // leaves them as they are

    void OnCreated() override;
};

// Draws the eye to a label when it is told that its text has changed.
class UILabelAnimation : public Component {
  public:
    Ref<bingo::Particles> Particles;
    Ref<ClipPlayer> Anim;  // plays its first clip

    void OnChange();
};

}  // namespace bingo
