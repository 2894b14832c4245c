#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

// A button that shows its state by a tint, such as the selected row of a list:
//
//     <UIButtonBasic Image="slot" Click="OnRow"><CustomState Name="Chosen" Color="#FFEC7E"/></UIButtonBasic>
//
// A change of IsClickable sets its state to Normal or Disabled. It ignores clicks made from within another
// click.
class UIButtonBasic : public Button {
  public:
    enum class State { Normal, Disabled, Custom };
    struct CustomState {
        std::string Name;
        Colour Color;
    };

    List<CustomState> CustomStates;
    Ref<Widget> TweenTarget;  // the widget to tint; by default the button itself
    Colour DisabledColor{128, 128, 128};
    float Duration = 0.2f;  // seconds

    State GetState() const { return _state; }
    // Does nothing for an unknown name, or from one custom state directly to another.
    void SetState(State state, bool isInstant = false, const std::string& customStateName = {});
    void SetLastState(bool isInstant = false) { SetState(_lastState, isInstant); }

    Colour DefaultColor() const { return _defaultColor.value_or(StartingColor()); }  // colour of Normal
    void SetDefaultColor(Colour colour);
    void ResetDefaultColor() { SetDefaultColor(StartingColor()); }  // the tint in its template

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
    std::optional<Colour> _startingColor, _defaultColor;  // unset until the first change
    bool _wasClickable = true;
};

}  // namespace bingo
