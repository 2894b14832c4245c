#pragma once
#include "app/AudioDefs.h"
#include "platform/widgets/Particles.h"

namespace bingo {

// What goes beside a Button, or as its part:
//
//     <Button With="OnClickPlaySound UiButtonSpinner" Image="button-go" Click="OnBuy">
//       <Label Name="Label" FontSize="46"/>
//       <Sprite Name="Spinner" Active="false" Image="spinner" With="LoadingSpinnerController"/>
//     </Button>

// Is heard, and may scatter something, when it is clicked.
class OnClickPlaySound : public Component {
  public:
    std::string SoundId = AudioDefs::BUTTON_PLAY_TAP;
    Ref<Particles> Sparks;

    void OnClick() override;
};

// Plays one clip of the ClipPlayer beside it when it is pressed, and another when it is let go.
class UiClickAnimation : public Component {
  public:
    std::string NamePress = "GenericButtonPress";
    std::string NameRelease = "GenericButtonRelease";

    void OnEnabled() override;  // at rest, however it was hidden
    void OnPress(bool isDown) override;
};

// Remembers a click for whoever asks step by step, such as a flow or a tree.
class ButtonClickListener : public Component {
  public:
    bool Clicked = false;
    std::int64_t ClickedFrame = 0;  // of the first one

    void Reset();
    void OnClick() override;
};

// Shows something when it is let go, and hides it the next time.
class UiButtonActivateDeactivate : public Component {
  public:
    Ref<SceneObject> Target;

    void OnPress(bool isDown) override;
};

// Shows or hides something while the pointer is over it, and while it is pressed.
class UiButtonChangeActive : public Component {
  public:
    Ref<SceneObject> Target;
    bool ActiveNormal = true;
    bool ActiveHovered = true;
    bool ActivePressed = false;

    void OnEnabled() override { Target->SetActive(ActiveNormal); }
    void OnHover(bool isOver) override { Target->SetActive(isOver ? ActiveHovered : ActiveNormal); }
    void OnPress(bool isDown) override { Target->SetActive(isDown ? ActivePressed : ActiveNormal); }
};

// For a button that is more than a picture: one of two panels, by whether it can be clicked.
class UiButtonSpriteController : public Component {
  public:
    Ref<SceneObject> PanelEnabled, PanelDisabled;

    void UpdateState();  // by itself before each drawing
    void OnEnabled() override { UpdateState(); }
    void OnLateFrame() override { UpdateState(); }
};

// Turns its object in steps, as long as it is shown: something is on its way.
class LoadingSpinnerController : public Component {
  public:
    float Rate = -1;        // turns a second; below 0 with the clock
    std::int32_t Snap = 8;  // steps of a turn
    bool IsSpinning = true;

    void Show(bool isShown);
    void OnFixedStep() override;

  private:
    double _turns = 0;
};

// Has a spinner in place of the label while the button's answer is on its way.
class UiButtonSpinner : public Component {
  public:
    Ref<LoadingSpinnerController> Spinner;
    Ref<SceneObject> Label;

    void SetWaiting(bool isWaiting);
};

// One of the languages to choose from.
class LanguageButton : public Component {
  public:
    std::string Locale;
    Ref<SceneObject> ImageSelected;

    void SetSelected(bool isSelected) { ImageSelected->SetActive(isSelected); }
};

}  // namespace bingo
