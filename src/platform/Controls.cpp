#include "platform/Controls.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Curves.h"

namespace bingo {

FIELDS(Button, BASE(Sprite), Caption, FontSize, Ink, Shadow, Sink, DisabledImage, IsClickable, Click)
FIELDS(Toggle, BASE(Button), OnImage, Mark, Changed, Value)
FIELDS(ProgressBar, BASE(Sprite), Fill, Knob, Changed, Value)
FIELDS(Slider, BASE(ProgressBar))
FIELDS(TextInput, BASE(Sprite), Hint, FontSize, Ink, HintInk, IsMasked, MaxLength, Changed, Submitted, Value)

namespace {

Ref<Button> ClickedButton;
Ref<TextInput> SelectedInput;

// Where the character before or after that place begins.
std::size_t Before(const std::string& text, std::size_t place) {
    while (place > 0 && (text[--place] & 0xC0) == 0x80) {
    }
    return place;
}
std::size_t After(const std::string& text, std::size_t place) {
    while (place < text.size() && (text[++place] & 0xC0) == 0x80) {
    }
    return std::min(place, text.size());
}
std::int32_t CountCharacters(std::string_view text) {
    return std::int32_t(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

}  // namespace

Button* Button::Clicked() {
    return ClickedButton.Get();
}

void Button::OnPress(bool isDown) {
    _isDown = isDown;
}

void Button::OnClick() {
    const Ref<Button> before = std::exchange(ClickedButton, this);
    Guard([&] { Click.Raise(); });
    ClickedButton = before;
}

// Comes up again as soon as the finger leaves it or starts to drag a list.
void Button::OnFrame() {
    constexpr float SinkSeconds = 0.06f;
    constexpr float SpringSeconds = 0.15f;

    const Finger* finger = _isDown ? Object().Owner().Touch.FindOn(Object()) : nullptr;
    const bool isHeld = finger && !finger->Dragged && Contains(finger->Point);
    if (isHeld != _isHeld) {
        _isHeld = isHeld;
        _start = _depth;
        _seconds = 0;
    } else if (_depth == float(isHeld)) {
        return;
    }

    _seconds += float(Object().Owner().Time.FrameSeconds);
    const float share = std::min(_seconds / (isHeld ? SinkSeconds : SpringSeconds), 1.0f);
    _depth = share < 1 ? Mix(_start, float(isHeld), Ease(isHeld ? Easing::EaseOut : Easing::Overshoot, share))
                       : float(isHeld);
    Object().Nudge = {0, -Sink * _depth};
}

void Button::OnDisabled() {
    _isDown = _isHeld = false;
    _depth = 0;
    Object().Nudge = {};
}

const std::string& Button::ShownImage() const {
    return IsClickable || DisabledImage.empty() ? Image : DisabledImage;
}

bingo::Shade Button::ShownShade() const {
    return IsClickable || !DisabledImage.empty() ? Shade : Shade::Grey;
}

void Button::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    Sprite::Draw(canvas, place, tint);
    if (Caption.empty())
        return;
    constexpr float Margin = 0.08f;  // of its width, at each end
    Rect area = Bounds();
    area.X += area.Width * Margin;
    area.Width *= 1 - 2 * Margin;
    area.Y += Sink;  // the face lies higher than the picture's middle
    const Colour shadow = ShownShade() == Shade::Grey ? Shadow.Grey() : Shadow;
    _caption.Set(canvas, Caption, {.Size = FontSize, .Ink = Ink, .Shadow = shadow},
                 {area.Width, area.Height});
    _caption.Draw(canvas, place, area, float(tint.Alpha) / 255);
}

void Toggle::SetValue(bool value) {
    if (std::exchange(Value, value) == value)
        return;
    OnEnabled();
    Changed.Raise();
}

void Toggle::OnEnabled() {
    if (Mark)
        Mark->SetActive(Value);
}

void Toggle::OnClick() {
    SetValue(!Value);
    Button::OnClick();
}

const std::string& Toggle::ShownImage() const {
    return Value && !OnImage.empty() ? OnImage : Button::ShownImage();
}

void ProgressBar::SetValue(float value) {
    value = std::clamp(value, 0.0f, 1.0f);
    if (std::exchange(Value, value) == value)
        return;
    ShowValue();
    Changed.Raise();
}

void ProgressBar::ShowValue() {
    if (Fill)
        Fill->FillAmount = Value;
    if (Knob)
        Knob->Position.X = Bounds().At({Value, 0}).X;
}

void Slider::OnPress(bool isDown) {
    if (isDown)
        OnDrag({});
}

void Slider::OnDrag(Vector2) {
    const Finger* finger = Object().Owner().Touch.Current();
    const Rect bounds = Bounds();
    if (finger && bounds.Width > 0)
        SetValue((Object().ToLocal(finger->Point).X - bounds.X) / bounds.Width);
}

void TextInput::SetValue(const std::string& value) {
    if (value == Value)
        return;
    Value = value;
    _caret = Value.size();
    Changed.Raise();
}

void TextInput::SetSelected(bool isSelected) {
    if (isSelected == _isSelected)
        return;
    if (isSelected && SelectedInput)
        SelectedInput->SetSelected(false);
    SelectedInput = isSelected ? this : nullptr;
    _isSelected = isSelected;
    _caret = Value.size();

    Scene& scene = Object().Owner();
    scene.Keys.IsWanted = isSelected;
    if (isSelected) {
        scene.Touch.Pressed.Add({this, &TextInput::OnPressedAnywhere});
        scene.Keys.Pressed.Add({this, &TextInput::OnKey});
        scene.Keys.Typed.Add({this, &TextInput::OnTyped});
    } else {
        scene.Touch.Pressed.Remove({this, &TextInput::OnPressedAnywhere});
        scene.Keys.Pressed.Remove({this, &TextInput::OnKey});
        scene.Keys.Typed.Remove({this, &TextInput::OnTyped});
    }
}

// A touch elsewhere ends the writing.
void TextInput::OnPressedAnywhere(const Finger& finger) {
    if (finger.Pressed.Get() != &Object())
        SetSelected(false);
}

void TextInput::OnKey(const Key& key) {
    const std::size_t before = Before(Value, _caret);
    const std::size_t after = After(Value, _caret);
    if (key == Key::Enter) {
        SetSelected(false);
        Submitted.Raise();
    } else if (key == Key::Escape) {
        Object().Owner().Keys.Swallow(key);  // or the popup would close with it
        SetSelected(false);
    } else if (key == Key::Left)
        _caret = before;
    else if (key == Key::Right)
        _caret = after;
    else if (key == Key::Home)
        _caret = 0;
    else if (key == Key::End)
        _caret = Value.size();
    else if (key == Key::Backspace && _caret > 0)
        Replace(before, _caret, {});
    else if (key == Key::Delete && _caret < Value.size())
        Replace(_caret, after, {});
}

void TextInput::OnTyped(const std::string& text) {
    if (MaxLength <= 0 || CountCharacters(Value) + CountCharacters(text) <= MaxLength)
        Replace(_caret, _caret, text);
}

void TextInput::Replace(std::size_t from, std::size_t to, const std::string& text) {
    Value.replace(from, to - from, text);
    _caret = from + text.size();
    Changed.Raise();
}

void TextInput::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    Sprite::Draw(canvas, place, tint);

    constexpr float Margin = 0.7f;  // of the letters' size, at each end
    constexpr float CaretWidth = 3;
    Rect area = Bounds();
    area.X += FontSize * Margin;
    area.Width -= 2 * FontSize * Margin;

    const bool isEmpty = Value.empty();
    const TextStyle style{.Font = "SemiBold",
                          .Size = FontSize,
                          .Alignment = TextAlignment::Left,
                          .Ink = isEmpty ? HintInk : Ink,
                          .HasColourCodes = false};
    const auto shown = [&](const std::string& text) {
        std::string dots;
        for (std::int32_t i = CountCharacters(text); IsMasked && i > 0; --i)
            dots += "•";
        return IsMasked ? dots : text;
    };
    _writing.Set(canvas, isEmpty && !_isSelected ? Hint : shown(Value), style, {});
    float caretX = 0;
    if (_isSelected) {
        _beforeCaret.Set(canvas, shown(Value.substr(0, _caret)), style, {});
        caretX = _beforeCaret.Size().X;
    }

    // What is longer than the line moves aside, so that the caret stays in sight.
    const float alpha = float(tint.Alpha) / 255;
    canvas.PushClip(place, area);
    area.X -= std::max(caretX + CaretWidth - area.Width, 0.0f);
    _writing.Draw(canvas, place, area, alpha);
    if (_isSelected && std::fmod(Object().Owner().Time.RealTime(), 1.0) < 0.5)
        canvas.Fill(place, {area.X + caretX, area.Centre().Y - FontSize / 2, CaretWidth, FontSize},
                    Ink.Faded(alpha));
    canvas.PopClip();
}

}  // namespace bingo
