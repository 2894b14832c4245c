#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

// A button that tells its state by a tint, such as the row of a list that is chosen:
//
//     <UIButtonBasic Image="slot" Click="OnRow"><CustomState Name="Chosen" Color="#FFEC7E"/></UIButtonBasic>
//
// It is Disabled while it is not clickable, and ignores a click that another button's click sets off.
class UIButtonBasic : public Button {
  public:
    enum class State { Normal, Disabled, Custom };
    struct CustomState {
        std::string Name;
        Colour Color;
    };

    List<CustomState> CustomStates;
    Ref<Widget> TweenTarget;  // what is tinted; none: the button itself
    Colour DisabledColor{128, 128, 128};
    float Duration = 0.2f;  // seconds

    State GetState() const { return _state; }
    // Nothing changes for a name that it doesn't know, nor from one custom state straight to another.
    void SetState(State state, bool isInstant = false, const std::string& customStateName = {});
    void SetLastState(bool isInstant = false) { SetState(_lastState, isInstant); }

    Colour DefaultColor() const { return _defaultColor.value_or(StartingColor()); }  // of Normal
    void SetDefaultColor(Colour colour);
    void ResetDefaultColor() { SetDefaultColor(StartingColor()); }  // to what its template says

    void OnEnabled() override { FollowClickable(true); }
    void OnFrame() override;
    void OnClick() override;
    void OnDisabled() override;
    bingo::Shade ShownShade() const override { return Shade; }

  private:
    Colour StartingColor() const { return _startingColor.value_or(TweenTarget ? TweenTarget->Tint : Tint); }
    void FollowClickable(bool isInstant);
    void ShowState(bool isInstant);

    State _state = State::Normal, _lastState = State::Normal;
    Colour _customColor;
    std::optional<Colour> _startingColor, _defaultColor;  // none until it changes
    bool _wasClickable = true;
};

}  // namespace bingo
