#pragma once
#include "app/AudioDefs.h"
#include "platform/widgets/Particles.h"

namespace bingo {

// Components for a Button or its children:
//
//     <Button With="OnClickPlaySound UiButtonSpinner" Image="button-go" Click="OnBuy">
//       <Label Name="Label" FontSize="46"/>
//       <Sprite Name="Spinner" Active="false" Image="spinner" With="LoadingSpinnerController"/>
//     </Button>

// Plays a sound when clicked, and a burst of particles if Sparks is set.
class OnClickPlaySound : public Component {
  public:
    std::string SoundId = AudioDefs::BUTTON_PLAY_TAP;
    Ref<Particles> Sparks;

    void OnClick() override;
};

// Plays one clip on press and another on release, with the ClipPlayer of its object.
class UiClickAnimation : public Component {
  public:
    std::string NamePress = "GenericButtonPress";
    std::string NameRelease = "GenericButtonRelease";

    void OnEnabled() override;  // starts released, even if it was hidden while pressed
    void OnPress(bool isDown) override;
};

// Records a click for code that polls, such as a flow or a behaviour tree.
class ButtonClickListener : public Component {
  public:
    bool Clicked = false;
    std::int64_t ClickedFrame = 0;  // frame of the first click since Reset

    void Reset();
    void OnClick() override;
};

// Shows or hides Target, in turn, on each release.
class UiButtonActivateDeactivate : public Component {
  public:
    Ref<SceneObject> Target;

    void OnPress(bool isDown) override;
};

// Shows or hides Target while the pointer is over the button, and while it is pressed.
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

// Shows one of two panels, depending on whether the button is clickable.
class UiButtonSpriteController : public Component {
  public:
    Ref<SceneObject> PanelEnabled, PanelDisabled;

    void UpdateState();  // called by itself before each frame is drawn
    void OnEnabled() override { UpdateState(); }
    void OnLateFrame() override { UpdateState(); }
};

// Turns its object in steps, such as a sign that something is loading.
class LoadingSpinnerController : public Component {
  public:
    float Rate = -1;        // turns per second; negative is clockwise
    std::int32_t Snap = 8;  // steps per turn
    bool IsSpinning = true;

    void Show(bool isShown);
    void OnFixedStep() override;

  private:
    double _turns = 0;
};

// Shows a spinner instead of the button's label while a request is pending.
class UiButtonSpinner : public Component {
  public:
    Ref<LoadingSpinnerController> Spinner;
    Ref<SceneObject> Label;

    void SetWaiting(bool isWaiting);
};

// The button of a language in the list of languages.
class LanguageButton : public Component {
  public:
    std::string Locale;
    Ref<SceneObject> ImageSelected;

    void SetSelected(bool isSelected) { ImageSelected->SetActive(isSelected); }
};

}  // namespace bingo
