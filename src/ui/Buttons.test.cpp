#include "ui/Buttons.h"

#include <gmock/gmock.h>

#include "app/AppTest.h"
#include "app/IAudioManager.h"
#include "platform/widgets/Controls.h"

namespace bingo {

// Records the sounds played.
struct AudioTest : AudioManagerPassthrough {
    void PlaySfx(const std::string& audioId) override { Log += audioId + ' '; }
    std::string Log;
};

class ButtonsTest : public SceneTest {
  protected:
    Registered<AudioTest, IAudioManager> Audio{BingoService::Audio};
};

TEST_F(ButtonsTest, ClickPlaysSoundAndSparks) {
    const SceneObject& button = Build(R"(
<Button Size="100" With="OnClickPlaySound" SoundId="aud_sfx_buy">
  <Particles Name="Sparks" Images="petal" Burst="5" StartsByItself="false"/>
</Button>)");
    Stage.Touch.Press({});
    Stage.Step();
    EXPECT_EQ(Audio->Log, "");
    Stage.Touch.Release();
    EXPECT_EQ(Audio->Log, "aud_sfx_buy ");
    EXPECT_TRUE(button.FindChild("Sparks")->Find<Particles>()->IsPlaying());

    button.Find<Button>()->IsClickable = false;
    Tap(button);
    EXPECT_EQ(Audio->Log, "aud_sfx_buy ");
}

TEST_F(ButtonsTest, FailingClickLeavesOtherButtonsWorking) {
    const SceneObject& first = Build(R"(<Button Name="First" Size="100"/>)");
    const SceneObject& second = Build(R"(<Button Position="200,0" Size="100" With="OnClickPlaySound"/>)");
    const auto fail = [] { throw std::runtime_error("the shop is shut"); };
    first.Find<Button>()->Click.Add(&fail);
    Tap(first);
    EXPECT_THAT(Logged.Texts, testing::ElementsAre("the shop is shut"));
    EXPECT_FALSE(Button::Clicked());
    Tap(second);
    EXPECT_EQ(Audio->Log, "aud_sfx_tapPlayButton ");
}

TEST_F(ButtonsTest, PointerShowsAndHidesTheTarget) {
    const SceneObject& halo = *Build(R"(
<Button Size="100" With="UiButtonChangeActive" ActiveNormal="false"><Object Name="Target"/></Button>)")
                                   .FindChild("Target");
    EXPECT_FALSE(halo.IsActive());
    Stage.Touch.Move({10, 0});
    EXPECT_TRUE(halo.IsActive());
    Stage.Touch.Press({10, 0});
    EXPECT_FALSE(halo.IsActive());
    Stage.Touch.Release();
    Stage.Touch.Move({200, 0});
    EXPECT_FALSE(halo.IsActive());
}

TEST_F(ButtonsTest, RecordsTheFirstClickAndTogglesOnEach) {
    const SceneObject& button = Build(R"(
<Button Size="100" With="ButtonClickListener UiButtonActivateDeactivate"><Object Name="Target"/></Button>)");
    ButtonClickListener& listener = *button.Find<ButtonClickListener>();
    for (const bool isShown : {false, true}) {
        Stage.Step();
        Tap(button);
        EXPECT_EQ(listener.ClickedFrame, 1);
        EXPECT_EQ(button.FindChild("Target")->IsActive(), isShown);
    }
    listener.Reset();
    Tap(button);
    EXPECT_EQ(listener.ClickedFrame, 2);
}

TEST_F(ButtonsTest, ButtonHiddenWhilePressedReturnsReleased) {
    SceneObject& button = Build(R"(
<Button Size="100" With="ClipPlayer UiClickAnimation">
  <Clip Name="GenericButtonPress"><Track Field="Scale" Keys="0 1, 0.1 0.5"/></Clip>
  <Clip Name="GenericButtonRelease"><Track Field="Scale" Keys="0 0.5, 0.1 1"/></Clip>
</Button>)");
    for (const bool isHidden : {false, true}) {
        Stage.Touch.Press({});
        PlayFor(0.2);
        EXPECT_EQ(button.Scale.X, 0.5f);
        button.SetActive(!isHidden);
        Stage.Touch.Release();
        button.SetActive(true);
        PlayFor(0.2);
        EXPECT_EQ(button.Scale.X, 1);
    }
}

TEST_F(ButtonsTest, PanelsFollowIsClickable) {
    const SceneObject& object = Build(R"(
<Button With="UiButtonSpriteController" IsClickable="false"><Object Name="PanelEnabled"/><Object Name="PanelDisabled"/></Button>)");
    for (const bool isClickable : {false, true, false}) {
        object.Find<Button>()->IsClickable = isClickable;
        Stage.Step();
        EXPECT_EQ(object.FindChild("PanelEnabled")->IsActive(), isClickable);
        EXPECT_EQ(object.FindChild("PanelDisabled")->IsActive(), !isClickable);
    }
}

TEST_F(ButtonsTest, SpinnerTurnsInStepsWhileWaiting) {
    const SceneObject& button = Build(R"(
<Button With="UiButtonSpinner"><Object Name="Label"/><Object Name="Spinner" Active="false" With="LoadingSpinnerController" Rate="1"/></Button>)");
    const SceneObject& spinner = *button.FindChild("Spinner");
    EXPECT_FALSE(spinner.IsActive());

    button.Find<UiButtonSpinner>()->SetWaiting(true);
    EXPECT_FALSE(button.FindChild("Label")->IsActive());
    std::vector<float> turns;
    for (int step = 0; step < Clock::StepsPerSecond - 1; ++step) {
        Stage.Step();
        if (turns.empty() || turns.back() != spinner.Rotation)
            turns.push_back(spinner.Rotation);
    }
    EXPECT_THAT(turns, testing::ElementsAre(0, 45, 90, 135, 180, 225, 270, 315));
}

}  // namespace bingo
