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

    object.SetActive(false);
    object.SetActive(true);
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
