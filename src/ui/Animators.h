#pragma once
#include "platform/Particles.h"

namespace bingo {

// Components that templates use to bring things to life.

// Moves, turns, sizes and colours its object by curves, which run from 0 to 1. It starts from where the
// object is, so the same one fits any place:
//
//     <Sprite Image="cloud" With="CurveAnimator" Duration="9" X="0 0, 0.5 40 EaseInOut, 1 0 EaseInOut"/>
class CurveAnimator : public Component {
  public:
    float Duration = 1;  // seconds
    float StartDelay = 0;
    bool Loop = true;
    bool ResetOnEnable = true;  // else it goes on where it was hidden

    // Those without keys change nothing.
    Curve X, Y, Turn;                // added to its position and rotation
    Curve Grow, GrowX, GrowY, Fade;  // times its scale and alpha
    Gradient Colours;                // of the widget beside it

    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;

  private:
    void Show(float share);

    Vector2 _position, _scale;  // of the object by itself
    float _rotation = 0, _alpha = 1;
    float _seconds = 0;
    bool _isPlaying = true;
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
    void OnCreated() override;
};

}  // namespace bingo
