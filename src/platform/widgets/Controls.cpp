#include "platform/widgets/Controls.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/drawing/Typeface.h"
#include "platform/scene/Curves.h"

namespace bingo {

FIELDS(Button, BASE(Sprite), Caption, FontSize, Ink, Shadow, Sink, DisabledImage, IsClickable, Click)
FIELDS(Toggle, BASE(Button), OnImage, Mark, Changed, Value)
FIELDS(ProgressBar, BASE(Sprite), Fill, Knob, Changed, Value)
FIELDS(Slider, BASE(ProgressBar))
FIELDS(TextInput, BASE(Sprite), Hint, FontSize, Ink, HintInk, IsMasked, MaxLength, Changed, Submitted, Value)

namespace {

Ref<Button> ClickedButton;
Ref<TextInput> SelectedInput;

// Return the place of the previous or next UTF-8 character.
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

// Moves the button down under the finger, and up again once the finger is lifted, leaves it or drags a list.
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
    _caret = Value.size();
    if (isSelected == _isSelected)
        return;
    if (isSelected && SelectedInput)
        SelectedInput->SetSelected(false);
    SelectedInput = isSelected ? this : nullptr;
    _isSelected = isSelected;

    Scene& scene = Object().Owner();
    scene.Keys.IsTyping = isSelected;
    _listening.End();
    if (!isSelected)
        return;
    _listening.To(scene.Touch.Pressed, {this, &TextInput::OnPressedAnywhere});
    _listening.To(scene.Keys.Pressed, {this, &TextInput::OnKey});
    _listening.To(scene.Keys.Typed, {this, &TextInput::OnTyped});
}

void TextInput::OnClick() {
    SetSelected(true);
    const Finger* finger = Object().Owner().Touch.Current();
    if (!finger)
        return;
    const float x = Object().ToLocal(finger->Point).X - Line().X + _shift;
    while (_caret > 0 && x < (WidthUpTo(Before(Value, _caret)) + WidthUpTo(_caret)) / 2)
        _caret = Before(Value, _caret);
}

// Deselects the input at a touch elsewhere.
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
        Object().Owner().Keys.Swallow(key);  // otherwise the popup would close as well
        SetSelected(false);
    } else if (key == Key::Tab)
        SelectNext();
    else if (key == Key::Left)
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

// Selects the next input of the screen in scene order; after the last one, the first.
void TextInput::SelectNext() {
    const SceneObject* screen = &Object();
    while (screen->Parent() && screen->BaseDepth == 0 && !screen->Find<UiRoot>())
        screen = screen->Parent();
    std::vector<TextInput*> inputs = screen->FindAllBelow<TextInput>();
    std::erase_if(inputs, [this](TextInput* input) { return input != this && !input->IsRunning(); });
    const auto next = std::next(std::ranges::find(inputs, this));
    (next != inputs.end() ? *next : inputs.front())->SetSelected(true);
}

// Cleans up the text first: pasted text may be too long, or have line breaks and characters without a glyph.
void TextInput::OnTyped(const std::string& text) {
    std::string line = IsMasked ? text : Typeface::Get(Style().Font).KeepWritable(text);
    std::erase_if(line, [](unsigned char byte) { return byte < ' ' || byte == 0x7F; });
    std::size_t end = line.size();
    if (MaxLength > 0) {
        end = 0;
        for (std::int32_t count = CountCharacters(Value); count < MaxLength; ++count)
            end = After(line, end);
    }
    if (end > 0)
        Replace(_caret, _caret, std::string_view(line).substr(0, end));
}

void TextInput::Replace(std::size_t from, std::size_t to, std::string_view text) {
    Value.replace(from, to - from, text);
    _caret = from + text.size();
    Changed.Raise();
}

Rect TextInput::Line() const {
    const float margin = 0.7f * FontSize;  // at each end
    const Rect bounds = Bounds();
    return {bounds.X + margin, bounds.Y, bounds.Width - 2 * margin, bounds.Height};
}

TextStyle TextInput::Style() const {
    return {.Font = "SemiBold",
            .Size = FontSize,
            .Alignment = TextAlignment::Left,
            .Ink = Value.empty() ? HintInk : Ink,
            .HasColourCodes = false};
}

const std::string& TextInput::Shown(std::size_t end) {
    const std::string_view text = std::string_view(Value).substr(0, end);
    _shown = IsMasked ? "" : text;
    for (std::int32_t i = CountCharacters(text); IsMasked && i > 0; --i)
        _shown += "•";
    return _shown;
}

float TextInput::WidthUpTo(std::size_t end) {
    _measured.Set(*Object().Owner().Screen, Shown(end), Style(), {});
    return _measured.Size().X;
}

void TextInput::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    constexpr float CaretWidth = 3;
    Sprite::Draw(canvas, place, tint);
    _layout.Set(canvas, Value.empty() && !_isSelected ? Hint : Shown(Value.size()), Style(), {});

    // Scrolls a long text only as far as needed to keep the caret visible.
    Rect line = Line();
    const float caret = _isSelected ? WidthUpTo(_caret) : 0;
    const auto shiftToShow = [&](float x) { return std::max(x + CaretWidth - line.Width, 0.0f); };
    _shift = std::max(std::min({_shift, caret, shiftToShow(_layout.Size().X)}), shiftToShow(caret));

    const float alpha = float(tint.Alpha) / 255;
    canvas.PushClip(place, line);
    line.X -= _shift;
    _layout.Draw(canvas, place, line, alpha);
    if (_isSelected && std::fmod(Object().Owner().Time.RealTime(), 1.0) < 0.5)
        canvas.Fill(place, {line.X + caret, line.Centre().Y - FontSize / 2, CaretWidth, FontSize},
                    Ink.Faded(alpha));
    canvas.PopClip();
}

}  // namespace bingo
