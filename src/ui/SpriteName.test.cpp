#include "ui/SpriteName.h"

#include <gtest/gtest.h>

#include "platform/system/Resources.h"
#include "server/ServerContent.h"

namespace bingo {

TEST(SpriteName, EveryPictureShips) {
    const Pack builtIn(BuiltInPack());
    const auto ships = [&](std::string_view sprite) {
        return builtIn.Load("art/" + std::string(sprite)) != nullptr;
    };
    for (const BnBehaviourTreeDto& tree : ServerContent::Shipped()->StaticData->bnBehaviourTree)
        if (tree.name.starts_with("Blocker") && tree.name != "Blocker")
            EXPECT_TRUE(ships(SpriteName::BlockerIdToSprite(int(tree.id)))) << tree.name;
    EXPECT_FALSE(SpriteName::BlockerIdToIsDaubable(4));
    EXPECT_TRUE(SpriteName::BlockerIdToIsDaubable(11));
    for (const char* const emotion : {"neutral", "happy", "ecstatic", "sad", "anxious"})
        EXPECT_TRUE(ships(SpriteName::CharacterEmotionToSprite(emotion))) << emotion;
    EXPECT_EQ(SpriteName::BlockerIdToSprite(-1), "");
    EXPECT_EQ(SpriteName::CharacterEmotionToSprite("bored"), "");
}

}  // namespace bingo
