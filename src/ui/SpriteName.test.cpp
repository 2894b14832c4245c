#include "ui/SpriteName.h"

#include <gtest/gtest.h>

#include "platform/system/Resources.h"

namespace bingo {

TEST(SpriteName, EveryPictureShips) {
    const Pack builtIn(BuiltInPack());
    const auto ships = [&](std::string_view sprite) {
        return builtIn.Load("art/" + std::string(sprite)) != nullptr;
    };
    for (const int blocker : {1, 2, 3, 4, 11, 12, 13, 21, 22, 23}) {
        EXPECT_TRUE(ships(SpriteName::BlockerIdToSprite(blocker))) << blocker;
        EXPECT_EQ(SpriteName::BlockerIdToIsDaubable(blocker), blocker > 4);
    }
    for (const char* const emotion : {"neutral", "happy", "ecstatic", "sad", "anxious"})
        EXPECT_TRUE(ships(SpriteName::CharacterEmotionToSprite(emotion))) << emotion;
    EXPECT_EQ(SpriteName::BlockerIdToSprite(5), "");
    EXPECT_EQ(SpriteName::CharacterEmotionToSprite("bored"), "");
}

}  // namespace bingo
