#include "match/RequirementManager.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(RequirementManager, AddsOnlyWhileEnabled) {
    RequirementManager requirements;
    requirements.AddQuantity("Daub", 2);
    requirements.IsEnabled = true;
    requirements.AddQuantity("Daub", 3);
    requirements.AddQuantity("Daub", 4);
    EXPECT_EQ(requirements.GetQuantity("Daub"), 7);
    EXPECT_EQ(requirements.GetQuantity("Bingo"), 0);
}

TEST(RequirementManager, ComparesByCondition) {
    const struct {
        const char* Condition;
        bool WithLess, WithAsMany, WithMore;
    } cases[] = {{"LessThan", true, true, false},
                 {"EqualTo", false, true, false},
                 {"MoreOrEqual", false, true, true},
                 {"", false, false, false}};
    for (const auto& [condition, withLess, withAsMany, withMore] : cases) {
        EXPECT_EQ(RequirementManager::HasQuantity(condition, 5, 4), withLess) << condition;
        EXPECT_EQ(RequirementManager::HasQuantity(condition, 5, 5), withAsMany) << condition;
        EXPECT_EQ(RequirementManager::HasQuantity(condition, 5, 6), withMore) << condition;
    }
}

}  // namespace bingo
