#include "foundation/XHashSet.h"

#include <gtest/gtest.h>

#include <string>

namespace bingo {

std::string Joined(const XHashSet<std::string>& set) {
    std::string text;
    for (const std::string& item : set)
        text += item;
    return text;
}

TEST(XHashSet, LastElementFillsTheGap) {
    XHashSet<std::string> set{"a", "b", "c", "d", "a"};
    EXPECT_TRUE(set.Remove("b"));
    EXPECT_FALSE(set.Remove("b"));
    EXPECT_EQ(Joined(set), "adc");
    EXPECT_TRUE(set.Remove("c"));
    EXPECT_TRUE(set.Add("b"));
    EXPECT_EQ(Joined(set), "adb");
}

TEST(XHashSet, CombinesWithAnySequence) {
    const std::vector<std::string> others{"b", "x", "b"};
    XHashSet<std::string> set{"a", "b", "c"};
    EXPECT_TRUE(set.Overlaps(others));
    EXPECT_FALSE(set.IsSupersetOf(others));

    set.SymmetricExceptWith(others);  // b leaves and comes back
    EXPECT_EQ(Joined(set), "acxb");
    EXPECT_TRUE(set.IsSupersetOf(others));
    set.IntersectWith(others);
    EXPECT_TRUE(set.SetEquals(others));
    EXPECT_TRUE(set.IsSubsetOf(std::vector<std::string>{"b", "x", "y"}));

    set.ExceptWith(set);
    EXPECT_TRUE(set.empty());
}

}  // namespace bingo
