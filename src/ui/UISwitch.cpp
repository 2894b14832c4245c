#include "ui/UISwitch.h"

#include <algorithm>

namespace bingo {

FIELDS(UISwitch, BASE(Toggle), Handle, OnPosition, FlipsOnTap)

float UISwitch::End(bool isRight) const {
    const Rect track = Bounds();
    const float margin = Handle->ShownSize().X / 2;
    return isRight ? track.X + track.Width - margin : track.X + margin;
}

void UISwitch::OnEnabled() {
    Toggle::OnEnabled();
    _isDragged = false;
    Handle->Object().Position.X = Home();
}

void UISwitch::OnDrag(Vector2) {
    Finger& finger = *Object().Owner().Touch.Current();
    finger.ClicksAtRest = true;
    _isDragged = finger.HasMoved;  // a tap may tremble a little
    if (_isDragged)
        Handle->Object().Position.X =
            std::max(End(false), std::min(Object().ToLocal(finger.Point).X, End(true)));
}

void UISwitch::OnPress(bool isDown) {
    if (isDown || !std::exchange(_isDragged, false))
        return;
    const bool isRight = Handle->Object().Position.X >= Bounds().Centre().X;
    SetValue(isRight == (OnPosition == Side::Right));
}

void UISwitch::OnClick() {
    if (FlipsOnTap)
        Toggle::OnClick();
}

void UISwitch::OnFrame() {
    constexpr float Speed = 20;
    float& x = Handle->Object().Position.X;
    if (!_isDragged)
        x = Mix(x, Home(), std::min(Speed * float(Object().Owner().Time.FrameSeconds), 1.0f));
}

}  // namespace bingo
