#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// A picture with a caption that can be clicked. It sinks under the finger, together with its children.
class Button : public Sprite {
  public:
    Button() { IsTouchable = true; }

    std::string Caption;
    float FontSize = 46;
    Colour Ink;
    Colour Shadow{0, 0, 0, 0};
    float Sink = 6;             // how far it sinks, and how far the caption is raised onto the picture's face
    std::string DisabledImage;  // while not clickable; if empty, Image turns grey
    bool IsClickable = true;
    Event<> Click;

    static Button* Clicked();  // the button whose Click is being raised, or null

    void OnPress(bool isDown) override;
    void OnClick() override;
    void OnFrame() override;
    void OnDisabled() override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
    const std::string& ShownImage() const override;
    bingo::Shade ShownShade() const override;
    bool ReactsToTouches() const override { return IsClickable; }

  private:
    TextLayout _caption;
    bool _isDown = false;
    bool _isHeld = false;  // down, and still under its finger
    float _depth = 0;      // 1 is all the way down
    float _start = 0;      // the depth when it began to move
    float _seconds = 0;    // since it began to move
};

// A button that stays on or off.
class Toggle : public Button {
  public:
    std::string OnImage;    // replaces Image while it is on
    Ref<SceneObject> Mark;  // active while it is on
    Event<> Changed;        // also raised by SetValue

    bool GetValue() const { return Value; }
    void SetValue(bool value);

    void OnEnabled() override;
    void OnClick() override;
    const std::string& ShownImage() const override;

  protected:
    bool Value = false;
};

// A bar that shows a value from 0 to 1.
class ProgressBar : public Sprite {
  public:
    Ref<Sprite> Fill;       // filled up to the value
    Ref<SceneObject> Knob;  // placed at the value
    Event<> Changed;        // also raised by SetValue

    float GetValue() const { return Value; }
    void SetValue(float value);
    void OnEnabled() override { ShowValue(); }

  protected:
    float Value = 0;

  private:
    void ShowValue();
};

// A progress bar that the player can set.
class Slider : public ProgressBar {
  public:
    Slider() { IsTouchable = true; }
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 distance) override;
};

// A line of text that the player can edit. A tap selects it and places the caret, Enter submits it, Tab
// selects the next input.
class TextInput : public Sprite {
  public:
    TextInput() { IsTouchable = true; }

    std::string Hint;  // shown while it is empty and not selected
    float FontSize = 30;
    Colour Ink;
    Colour HintInk{255, 255, 255, 128};
    bool IsMasked = false;       // shows dots, for passwords
    std::int32_t MaxLength = 0;  // limits typing, in characters; 0 is unlimited
    Event<> Changed;             // also raised by SetValue
    Event<> Submitted;

    const std::string& GetValue() const { return Value; }
    void SetValue(const std::string& value);
    bool IsSelected() const { return _isSelected; }
    void SetSelected(bool isSelected);  // deselects any other input

    void OnClick() override;
    void OnDisabled() override { SetSelected(false); }
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  protected:
    std::string Value;

  private:
    void OnPressedAnywhere(const Finger& finger);
    void OnKey(const Key& key);
    void SelectNext();
    void OnTyped(const std::string& text);
    void Replace(std::size_t from, std::size_t to, std::string_view text);
    Rect Line() const;
    TextStyle Style() const;
    const std::string& Shown(std::size_t end);  // the value up to `end`, as displayed
    float WidthUpTo(std::size_t end);

    TextLayout _layout;
    TextLayout _measured;
    std::string _shown;      // reused to avoid allocations
    float _shift = 0;        // how far a long text is scrolled to the left
    std::size_t _caret = 0;  // in bytes
    bool _isSelected = false;
    Listening _listening;  // while it is selected
};

}  // namespace bingo
