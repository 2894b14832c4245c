#pragma once
#include "foundation/Routine.h"
#include "platform/scene/Curves.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

ENUM(Repeat, Once, Loop, PingPong)

// An animation of one property of its object. Starts with the object if a template has it, or from code:
//
//     StartTween<TweenScale>(panel, 0.35f, {1, 1}, Easing::Overshoot);
//     co_await TweenEnd(&StartTween<TweenAlpha>(panel, 0.18f, 0));
class Tween : public Component {
  public:
    float Duration = 1;
    float Delay = 0;
    Easing Method = Easing::Linear;
    bingo::Repeat Repeat = Repeat::Once;
    bool StartsByItself = true;
    Event<> Finished;            // each time it ends, in either direction
    std::function<void()> Then;  // called once, when the tween ends next

    void PlayForward() { Play(1); }
    void PlayReverse() { Play(-1); }
    void Stop() { _isPlaying = StartsByItself = false; }
    void Reset() { SetFactor(0); }  // back to the start; keeps playing if it was
    bool IsPlaying() const { return _isPlaying; }
    float Factor() const { return _factor; }  // progress from 0 to 1
    void SetFactor(float factor);

    void OnStarted() override;
    void OnFrame() override;

  protected:
    virtual void Sample(float factor) = 0;  // eased: may go beyond 1

  private:
    void Play(int direction);

    float _factor = 0;
    float _waited = 0;  // seconds of the delay so far
    int _direction = 1;
    bool _isPlaying = false;
};

// A tween between two values.
template <class T>
class ValueTween : public Tween {
  public:
    using Value = T;
    T From{}, To{};
    virtual T Get() const = 0;  // the property as it is now
    virtual void Set(const T& value) = 0;
    void SetStartToCurrentValue() { From = Get(); }
    void SetEndToCurrentValue() { To = Get(); }

  protected:
    void Sample(float factor) override { Set(Mix(From, To, factor)); }
};

// Starts a tween of type T from the current value, in place of a running one.
template <class T>
T& StartTween(SceneObject& object, float seconds, const typename T::Value& to,
              Easing method = Easing::EaseOut, float delay = 0) {
    T& tween = object.FindOrAdd<T>();
    tween.SetStartToCurrentValue();
    tween.To = to;
    tween.Duration = seconds;
    tween.Delay = delay;
    tween.Method = method;
    tween.Repeat = Repeat::Once;
    tween.Then = {};
    tween.SetFactor(seconds > 0 || delay > 0 ? 0 : 1);
    tween.PlayForward();
    return tween;
}

// Waits until the tween is finished, stopped, disabled or destroyed.
Routine<> TweenEnd(Ref<Tween> tween);

// Stops an object's tweens where they are, and drops their Then. Tweens of its children go on.
void StopTweens(SceneObject& object);

class TweenPosition : public ValueTween<Vector2> {
  public:
    Vector2 Get() const override { return Object().Position; }
    void Set(const Vector2& value) override { Object().Position = value; }
};

class TweenRotation : public ValueTween<float> {
  public:
    float Get() const override { return Object().Rotation; }
    void Set(const float& value) override { Object().Rotation = value; }
};

class TweenScale : public ValueTween<Vector2> {
  public:
    TweenScale() { From = To = {1, 1}; }
    Vector2 Get() const override { return Object().Scale; }
    void Set(const Vector2& value) override { Object().Scale = value; }
};

// Fades its object and everything below it.
class TweenAlpha : public ValueTween<float> {
  public:
    TweenAlpha() { From = To = 1; }
    float Get() const override { return Object().Alpha; }
    void Set(const float& value) override { Object().Alpha = value; }
};

// Tints the widget of its object.
class TweenColour : public ValueTween<Colour> {
  public:
    Colour Get() const override;
    void Set(const Colour& value) override;
};

// Counts to a number in the label of its object, shown as 12,480. Bouncing and overshooting easings are
// replaced by an even pace, so that the count never passes its target.
class UITweenLabelValue : public ValueTween<double> {
  public:
    static constexpr float DurationDefault = 0.5f;

    bool RoundToInt = true;      // if false, shows the fraction, cut to two digits if Delimited
    bool Delimited = true;       // groups the thousands
    std::string Prefix, Suffix;  // "+" and "!" make it +12,480!

    // Counts from startValue, whereas StartTween goes on from the last count, or from 0.
    static UITweenLabelValue& Begin(const Label& label, double targetValue, double startValue,
                                    float duration = DurationDefault);
    void Complete();
    bool IsComplete() const { return _shown == To; }

    double Get() const override { return _shown; }
    void Set(const double& value) override;

  protected:
    void Sample(float factor) override;

  private:
    double _shown = 0;
};

}  // namespace bingo
