#include "ui/Animators.h"

#include "foundation/Random.h"
#include "platform/scene/SceneTest.h"
#include "platform/scene/Tweens.h"

namespace bingo {

using AnimatorsTest = SceneTest;

TEST_F(AnimatorsTest, CurvesStartFromTheObjectsPosition) {
    const SceneObject& cloud = Build(R"(
<Sprite Position="100,50" Scale="2" With="CustomAnimationScript" Duration="2"
        XPosition="0 0, 1 40" Grow="0 1, 1 3" Gradient="0 #000000, 1 #FFFFFF"/>)");
    PlayFor(1);
    EXPECT_NEAR(cloud.Position.X, 120, 0.01);
    EXPECT_EQ(cloud.Position.Y, 50);
    EXPECT_NEAR(cloud.Scale.Y, 4, 0.01);
    EXPECT_EQ(cloud.Find<Widget>()->Tint.Red, 128);
    PlayFor(1.5);
    EXPECT_NEAR(cloud.Position.X, 110, 0.01);
}

TEST_F(AnimatorsTest, SingleRunEndsOnItsLastValue) {
    SceneObject& star = Build(R"(
<Object With="CustomAnimationScript" Loop="false" StartDelay="0.5" Fade="0 0, 0.9 0, 1 0.8"/>)");
    for (int run = 0; run < 2; ++run) {
        PlayFor(0.4);
        EXPECT_EQ(star.Alpha, run == 0 ? 1 : 0.8f);
        PlayFor(0.5);
        EXPECT_EQ(star.Alpha, 0);
        PlayFor(1);
        EXPECT_EQ(star.Alpha, 0.8f);
        star.SetActive(false);
        star.SetActive(true);
    }
    const SceneObject& atOnce =
        Build(R"(<Object With="CustomAnimationScript" Duration="0" XPosition="0 0, 1 40"/>)");
    Stage.Step();
    EXPECT_EQ(atOnce.Position.X, 40);
}

TEST_F(AnimatorsTest, OptionsShiftOrReverseTheCurves) {
    // An option, and the object's x in the scene after a quarter of the run.
    const std::pair<std::string, float> cases[] = {
        {"", 120},
        {R"(Space="World")", 110},
        {R"(IsRelative="false")", 20},
        {R"(PlayBackwards="true")", 160},
        {R"(StartTime="1")", 140},
    };
    for (const auto& [option, x] : cases) {
        const SceneObject& twice = Build(R"(<Object Scale="2">
<Object Position="50,0" With="CustomAnimationScript" Duration="4" XPosition="0 0, 1 40" )" +
                                         option + "/></Object>");
        PlayFor(1);
        EXPECT_NEAR(twice.Children()[0]->WorldPosition().X, x, 0.01) << option;
    }
}

TEST_F(AnimatorsTest, CanRunInRealTime) {
    const SceneObject& sky = Build(R"(
<Texture With="CustomAnimationScript" TimeIndependent="true" Duration="2" UScale="0.5" UOffset="0 0, 1 0.5"/>)");
    for (int step = 0; step < Clock::StepsPerSecond; ++step) {
        Time.AdvanceStep();  // without a window, real time follows these steps
        Stage.Frame(0);
    }
    EXPECT_EQ(sky.Find<Texture>()->Uv, (Rect{0.25f, 0, 0.5f, 1}));
}

TEST_F(AnimatorsTest, BobsAndTremblesNearItsPosition) {
    const SceneObject& firefly = Build(R"(
<Object Position="100,50" With="PosBehaviourMod" OffsetOnAwake="true" X.NoiseAmp="4"
        Y.Amplitude="8" Y.Frequency="3.14159" Y.Phase="0.5"/>)");
    std::set<float> places;
    for (const float y : {50.0f, 42.0f, 50.0f, 58.0f}) {
        PlayFor(0.5);
        EXPECT_NEAR(firefly.Position.Y, y, 0.01);
        EXPECT_NEAR(firefly.Position.X, 102, 2);
        places.insert(firefly.Position.X);
    }
    EXPECT_GT(places.size(), 1u);
}

TEST_F(AnimatorsTest, TweensRestartWhenShownAgain) {
    SceneObject& popup = Build(R"(
<Object With="TweenAlpha ResetTweensOnEnable" TweenAlpha.From="0">
  <Object Name="Below" With="TweenAlpha" TweenAlpha.From="0"/>
</Object>)");
    PlayFor(2);
    popup.SetActive(false);
    popup.SetActive(true);
    EXPECT_EQ(popup.Alpha, 0);
    EXPECT_EQ(popup.FindChild("Below")->Alpha, 1);
    PlayFor(2);
    EXPECT_EQ(popup.Alpha, 1);
}

TEST_F(AnimatorsTest, BlurFollowsTheSpeedOfTheWheel) {
    const SceneObject& object = Build(R"(
<Object><Object Name="Wheel"/><Object Name="Blur" With="UiAlphaByRotationZ" Target="Wheel" Strength="0.1"/></Object>)");
    for (const float degrees : {0.0f, 5.0f, -20.0f}) {
        object.FindChild("Wheel")->Rotation += degrees;
        Stage.Step();
        EXPECT_FLOAT_EQ(object.FindChild("Blur")->Alpha, std::min(std::abs(degrees) / 10, 1.0f));
    }
}

TEST_F(AnimatorsTest, EmitsParticlesOnlyWhileShown) {
    const SceneObject& object = Build(R"(
<Object><Object Name="Lamp"/><Particles Name="Moths" With="SetEmissionFromState" StateObject="Lamp"/></Object>)");
    for (const bool isLit : {true, false, true}) {
        object.FindChild("Lamp")->SetActive(isLit);
        Stage.Step();
        EXPECT_EQ(object.FindChild("Moths")->Find<Particles>()->IsEmitting, isLit);
    }
}

TEST_F(AnimatorsTest, ShowsOneRandomChild) {
    GeneralRandom = std::make_unique<SystemRandom>(1);
    std::set<std::string> shown;
    for (int i = 0; i < 50; ++i) {
        const SceneObject& tree = Build(R"(
<Object With="ActivateRandomChild"><Object Name="Oak"/><Object Name="Ash"/><Object Name="Fir"/></Object>)");
        int active = 0;
        for (auto& child : tree.Children())
            if (child->IsActive()) {
                ++active;
                shown.insert(child->Name);
            }
        EXPECT_EQ(active, 1);
    }
    EXPECT_EQ(shown.size(), 3u);
    Build(R"(<Object With="ActivateRandomChild"/>)");
    const SceneObject& fixed = Build(R"(
<Object With="ActivateRandomChild" DebugIndex="1"><Object/><Object Name="Ash"/><Object/><Object/></Object>)");
    EXPECT_TRUE(fixed.FindChild("Ash")->IsActive());
}

}  // namespace bingo
