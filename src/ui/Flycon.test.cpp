#include "ui/Flycon.h"

#include "ui/UiTest.h"

namespace bingo {

TEST_F(UiTest, ReusedEffectLastsItsFullTime) {
    AddPool("EffectTest", R"(<Object With="PooledEffect" Duration="1"/>)");
    SceneObject& effect = *Pool->TakeObject("EffectTest");
    for (int use = 0; use < 2; ++use) {
        effect.SetActive(false);
        effect.SetActive(true);
        PlayFor(0.7);
    }
    EXPECT_TRUE(effect.IsActive());
    PlayFor(0.4);
    EXPECT_FALSE(effect.IsActive());
}

}  // namespace bingo
