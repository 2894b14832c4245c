#pragma once
#include "app/AudioDefs.h"
#include "platform/Particles.h"

namespace bingo {

// What stands beside a Button, or as its part:
//
//     <Button With="OnClickPlaySound UiButtonSpinner" Image="button-go" Click="OnBuy">
//       <Label Name="Label" FontSize="46"/>
//       <Sprite Name="Spinner" Image="spinner" With="LoadingSpinnerController"/>
//     </Button>

// Is heard, and may scatter something, when it is clicked.
class OnClickPlaySound : public Component {
  public:
    std::string SoundId = AudioDefs::BUTTON_PLAY_TAP;
    Ref<Particles> Sparks;

    void OnClick() override;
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

    void OnEnabled() override { OnLateFrame(); }
    void OnLateFrame() override;
};

// Turns its object in steps, as long as it is shown: something is on its way.
class LoadingSpinnerController : public Component {
  public:
    float Rate = -1;        // turns a second; below 0 with the clock
    std::int32_t Snap = 8;  // steps of a turn

    void OnFixedStep() override;
};

// Has a spinner in place of the label while the button's answer is on its way.
class UiButtonSpinner : public Component {
  public:
    Ref<SceneObject> Spinner, Label;

    void SetWaiting(bool isWaiting);
    void OnCreated() override { SetWaiting(false); }
};

}  // namespace bingo
