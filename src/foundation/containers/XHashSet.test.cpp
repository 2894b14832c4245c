#include "foundation/containers/XHashSet.h"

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

TEST(XHashSet, GrowsWhenFull) {
    XHashSet<int> set(-5);
    XHashSet<std::size_t> capacities;
    for (int i = 0; i < 20; ++i) {
        set.Add(i);
        capacities.Add(set.EntryCapacity());
    }
    EXPECT_TRUE(capacities.SetEquals(std::vector<std::size_t>{4, 6, 9, 13, 19, 27}));
    EXPECT_THROW(set.Resize(19), std::out_of_range);
    EXPECT_EQ(XHashSet<int>(set).EntryCapacity(), 27);
    EXPECT_EQ(XHashSet<int>(std::vector<int>(5)).EntryCapacity(), 5);

    set.clear();
    set.TrimExcess();
    set.Add(7);
    EXPECT_EQ(set.EntryCapacity(), 1);
}

TEST(XHashSet, CombinesWithAnySequence) {
    const std::vector<std::string> others{"b", "x", "b"};
    XHashSet<std::string> set{"a", "b", "c"};
    EXPECT_TRUE(set.Overlaps(others));
    EXPECT_FALSE(set.IsSupersetOf(others));

    set.SymmetricExceptWith(others);  // removes b, then adds it again
    EXPECT_EQ(Joined(set), "acxb");
    EXPECT_TRUE(set.IsSupersetOf(others));
    set.IntersectWith(others);
    EXPECT_EQ(Joined(set), "bx");
    EXPECT_TRUE(set.IsSubsetOf(std::vector<std::string>{"b", "x", "y"}));

    set.ExceptWith(set);
    EXPECT_TRUE(set.empty());
}

TEST(XHashSet, ComparesWithAList) {
    using List = std::vector<int>;
    const struct {
        List Other;
        const char* Holds;  // one digit each for equal, subset, proper subset, superset, proper superset
    } cases[] = {
        {{2, 1}, "11010"}, {{1}, "00011"}, {{1, 2, 3}, "01100"}, {{1, 3}, "00000"}, {{1, 1, 2}, "01100"},
    };
    const XHashSet<int> set{1, 2};
    for (const auto& [other, expected] : cases) {
        std::string holds;
        for (const bool test : {set.SetEquals(other), set.IsSubsetOf(other), set.IsProperSubsetOf(other),
                                set.IsSupersetOf(other), set.IsProperSupersetOf(other)})
            holds += test ? '1' : '0';
        EXPECT_EQ(holds, expected) << testing::PrintToString(other);
    }
    EXPECT_TRUE(set.SetEquals(set));
}

TEST(XHashSet, ChangesDuringEnumerationThrow) {
    XHashSet<int> set{1, 2, 3};
    auto place = set.begin();
    set.Add(1);
    EXPECT_EQ(*++place, 2) << "adding a present item changes nothing";
    set.Remove(3);
    EXPECT_THROW(++place, std::logic_error);
}

}  // namespace bingo
