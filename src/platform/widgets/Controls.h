#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// A picture with a caption that answers a tap, and sinks under the finger with all that lies on it.
class Button : public Sprite {
  public:
    Button() { IsTouchable = true; }

    std::string Caption;
    float FontSize = 46;
    Colour Ink;
    Colour Shadow{0, 0, 0, 0};
    float Sink = 6;             // how far it goes down: the height of the edge below its face
    std::string DisabledImage;  // while it is not clickable; without one it turns grey
    bool IsClickable = true;
    Event<> Click;

    static Button* Clicked();  // the one whose Click is under way, or none

    void OnPress(bool isDown) override;
    void OnClick() override;
    void OnFrame() override;
    void OnDisabled() override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
    const std::string& ShownImage() const override;
    bingo::Shade ShownShade() const override;
    bool AnswersTouches() const override { return IsClickable; }

  private:
    Writing _caption;
    bool _isDown = false;
    bool _isHeld = false;  // down, and still under its finger
    float _depth = 0;      // 1 is all the way down
    float _start = 0;      // the depth at which it began to move
    float _seconds = 0;    // since then
};

// A button that stays on or off.
class Toggle : public Button {
  public:
    std::string OnImage;    // in place of Image while it is on
    Ref<SceneObject> Mark;  // active while it is on
    Event<> Changed;        // also when code changes it

    bool GetValue() const { return Value; }
    void SetValue(bool value);

    void OnEnabled() override;
    void OnClick() override;
    const std::string& ShownImage() const override;

  protected:
    bool Value = false;
};

// Shows a value from 0 to 1.
class ProgressBar : public Sprite {
  public:
    Ref<Sprite> Fill;       // shows as much of itself
    Ref<SceneObject> Knob;  // lies where the value is
    Event<> Changed;        // also when code changes it

    float GetValue() const { return Value; }
    void SetValue(float value);
    void OnEnabled() override { ShowValue(); }

  protected:
    float Value = 0;

  private:
    void ShowValue();
};

// A progress bar that the player sets.
class Slider : public ProgressBar {
  public:
    Slider() { IsTouchable = true; }
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 distance) override;
};

// A line that the player writes. A tap selects it and places the caret, Enter submits it, Tab leads to the
// next one.
class TextInput : public Sprite {
  public:
    TextInput() { IsTouchable = true; }

    std::string Hint;  // shown while nothing is written
    float FontSize = 30;
    Colour Ink;
    Colour HintInk{255, 255, 255, 128};
    bool IsMasked = false;       // a dot for each character of a password
    std::int32_t MaxLength = 0;  // in characters; 0 is endless
    Event<> Changed;             // also when code changes it
    Event<> Submitted;

    const std::string& GetValue() const { return Value; }
    void SetValue(const std::string& value);
    bool IsSelected() const { return _isSelected; }
    void SetSelected(bool isSelected);  // one at a time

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
    const std::string& Shown(std::size_t end);  // what is seen of the value up to there
    float WidthUpTo(std::size_t end);

    Writing _writing;
    Writing _measured;
    std::string _shown;      // kept for the sake of its memory
    float _shift = 0;        // how far a long text has moved to the left
    std::size_t _caret = 0;  // in bytes
    bool _isSelected = false;
    Listening _listening;  // while it is selected
};

}  // namespace bingo
