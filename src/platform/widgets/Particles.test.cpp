#include "platform/widgets/Particles.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

class ParticlesTest : public SceneTest {
  protected:
    int Count() {
        const std::string drawn = DrawAll();
        return int(std::ranges::count(drawn, '\n'));
    }
};

TEST_F(ParticlesTest, BurstFliesFallsAndFades) {
    Build(R"(
<Particles Images="leaf star" Burst="50" Lifetime="1" Direction="90" Speed="300" Gravity="0,-600"
           AlphaOverLife="0 1, 1 0"/>)");
    EXPECT_EQ(Count(), 50);
    const std::string drawn = DrawAll();
    EXPECT_NE(drawn.find("leaf"), drawn.npos);
    EXPECT_NE(drawn.find("star"), drawn.npos);

    PlayFor(0.5);
    EXPECT_NE(DrawAll().find(" 0,70 100x100 #FFFFFF80"), drawn.npos);  // would be 75 with smaller steps
    PlayFor(0.6);
    EXPECT_EQ(Count(), 0);
}

TEST_F(ParticlesTest, MoveAndChangeOverTheirLife) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "50,0 100x100"},
        {R"(Drag="1")", "0,0 100x100"},
        {R"(PictureScale="2")", "50,0 200x200"},
        {R"(ScaleOverLife="0 0, 1 1")", "50,0 50x50"},
        {R"(ScaleOverLife="0 0, 1 1" Lifetime="2")", "50,0 25x25"},
        {R"(PictureRotation="45")", "50,0 141x141"},
        {R"(Spin="90")", "50,0 141x141"},
        {R"(Colours="0 #FF0000")", "50,0 100x100 #FF0000FF"},
    };
    for (const auto& [attributes, drawn] : cases) {
        SceneObject& leaf = Build(
            fmt::format(R"(<Particles Images="leaf" Burst="1" Speed="100" Direction="0" {}/>)", attributes));
        PlayFor(0.5);
        EXPECT_EQ(DrawAll(), std::string("\nleaf ") + drawn) << attributes;
        leaf.Destroy();
        Stage.Step();
    }
}

TEST_F(ParticlesTest, EndAfterTheirDuration) {
    Particles& particles =
        *Build(R"(<Particles Images="a" Rate="30" Duration="0.5" Lifetime="9"/>)").Find<Particles>();
    PlayFor(2);
    EXPECT_NEAR(Count(), 15, 1);
    particles.Play();
    PlayFor(2);
    EXPECT_NEAR(Count(), 30, 2);
}

TEST_F(ParticlesTest, StopAndClearReachChildren) {
    SceneObject& object = Build(R"(
<Particles Images="a" Rate="30" Lifetime="0.5"><Particles Images="b" Rate="30" Lifetime="0.5"/></Particles>)");
    Particles& particles = *object.Find<Particles>();
    PlayFor(2);
    EXPECT_NEAR(Count(), 30, 2);

    particles.IsEmitting = false;
    PlayFor(1);
    EXPECT_NEAR(Count(), 15, 1);
    particles.IsEmitting = true;
    PlayFor(0.3);

    particles.Stop();
    EXPECT_TRUE(particles.IsPlaying());
    PlayFor(1);
    EXPECT_EQ(Count(), 0);
    EXPECT_FALSE(particles.IsPlaying());

    particles.Play();
    PlayFor(0.2);
    EXPECT_GT(Count(), 6);
    particles.Clear();
    EXPECT_EQ(Count(), 0);

    PlayFor(0.2);
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(Count(), 0);
    PlayFor(0.2);
    EXPECT_GT(Count(), 6);
}

TEST_F(ParticlesTest, RepeatedPlayDoesNotRestart) {
    Particles& particles =
        *Build(R"(<Particles Images="a" Burst="5" Rate="10" Lifetime="9"/>)").Find<Particles>();
    for (int i = 0; i < Clock::StepsPerSecond; ++i) {
        particles.Play();
        Stage.Step();
    }
    EXPECT_NEAR(Count(), 15, 1);
}

TEST_F(ParticlesTest, PlayTakesNewImages) {
    Particles& particles = *Build(R"(<Particles Images="leaf" Burst="1" Speed="0"/>)").Find<Particles>();
    Stage.Step();
    particles.Images = "star";
    particles.Play();
    EXPECT_EQ(DrawAll(), "\nleaf 0,0 100x100\nstar 0,0 100x100");
}

}  // namespace bingo
