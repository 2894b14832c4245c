#include "ui/UIButtonBasic.h"

#include <algorithm>
#include <utility>

#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(UIButtonBasic::CustomState, Name, Color)
FIELDS(UIButtonBasic, BASE(Button), CustomStates, TweenTarget, DisabledColor, Duration)

void UIButtonBasic::SetState(State state, bool isInstant, const std::string& customStateName) {
    if (state == _state)
        return;
    if (!customStateName.empty()) {
        const auto custom = std::ranges::find(CustomStates, customStateName, &CustomState::Name);
        if (custom == CustomStates.end())
            return;
        _customColor = custom->Color;
    }
    _lastState = std::exchange(_state, state);
    ShowState(isInstant);
}

void UIButtonBasic::SetDefaultColor(Colour colour) {
    _defaultColor = colour;
    if (_state == State::Disabled)
        return;
    _lastState = State::Disabled;
    ShowState(false);
}

void UIButtonBasic::OnFrame() {
    Button::OnFrame();
    FollowClickable(false);
}

void UIButtonBasic::OnClick() {
    if (!Clicked())
        Button::OnClick();
}

void UIButtonBasic::OnDisabled() {
    Button::OnDisabled();
    _wasClickable = true;
    SetState(State::Normal);
    ShowState(true);  // also ends a running tween
}

void UIButtonBasic::FollowClickable(bool isInstant) {
    if (std::exchange(_wasClickable, IsClickable) != IsClickable)
        SetState(IsClickable ? State::Normal : State::Disabled, isInstant);
}

void UIButtonBasic::ShowState(bool isInstant) {
    _startingColor = StartingColor();
    const Colour colour = _state == State::Custom     ? _customColor
                          : _state == State::Disabled ? DisabledColor
                                                      : DefaultColor();
    StartTween<TweenColour>(TweenTarget ? TweenTarget->Object() : Object(), isInstant ? 0 : Duration, colour);
}

}  // namespace bingo
