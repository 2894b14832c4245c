#include "foundation/containers/Registry.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(Registry, ShowsOneSetAndHidesTheRest) {
    Registry<std::string> roots;
    roots.Register("Map", "camera");
    roots.Register("Map", "map");
    roots.Register("Gameplay", "card");
    roots.Register("Gameplay", "camera");

    const auto show = [&](std::string_view set) {
        std::string shown;
        roots.EachInSet(
            set, [&](const std::string& root, bool isInSet) { shown += (isInSet ? " +" : " -") + root; });
        return shown;
    };
    EXPECT_EQ(show("Map"), " +camera +map -card");
    EXPECT_EQ(show("Gameplay"), " +camera -map +card");
    EXPECT_EQ(show(""), " -camera -map -card");
    EXPECT_TRUE(roots.IsRegistered("Map"));
    EXPECT_FALSE(roots.IsRegistered(""));
}

}  // namespace bingo
