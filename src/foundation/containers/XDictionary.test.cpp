#include "foundation/containers/XDictionary.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <map>
#include <random>
#include <string>

#include "foundation/text/StringTools.h"

namespace bingo {
namespace {

std::string Joined(const auto& items) {
    return fmt::format("{}", fmt::join(items, " "));
}

}  // namespace

TEST(XDictionary, KeepsInsertionOrderAndFillsGaps) {
    XDictionary<std::string, int> map{{"a", 1}, {"b", 2}, {"c", 3}};
    map.Add("b", 20);
    EXPECT_EQ(Joined(map.Values()), "1 20 3");

    EXPECT_TRUE(map.Remove("a"));
    EXPECT_TRUE(map.Remove("b"));
    EXPECT_FALSE(map.Remove("b"));
    EXPECT_EQ(map.size(), 1u);
    map["d"] = 4;
    map["e"] = 5;
    map["f"] = 6;
    EXPECT_EQ(Joined(map.Keys()), "e d c f");
    EXPECT_EQ(map.At("d"), 4);
    EXPECT_EQ(map.Find("D"), nullptr);
    EXPECT_THROW(map.At("a"), std::out_of_range);
}

TEST(XDictionary, MatchesStdMap) {
    std::mt19937 random(7);
    XDictionary<std::int64_t, std::string> map(0);
    std::map<std::int64_t, std::string> expected;
    for (int i = 0; i < 20'000; ++i) {
        const std::int64_t key = random() % 500 * (std::int64_t(1) << 32);
        if (random() % 3) {
            map[key] += 'x';
            expected[key] += 'x';
        } else {
            EXPECT_EQ(map.Remove(key), expected.erase(key) == 1);
        }
        if (i % 5'000 == 0)
            map.TrimExcess();
    }
    ASSERT_EQ(map.size(), expected.size());
    for (const auto& [key, value] : expected)
        EXPECT_EQ(*map.Find(key), value);
}

TEST(XDictionary, ChangesDuringEnumerationThrow) {
    XDictionary<int, int> map{{1, 1}, {2, 2}};
    const std::function<void()> changes[] = {[&] { map.Add(1, 5); }, [&] { map.Add(3, 3); },
                                             [&] { map.Remove(2); }, [&] { map.clear(); }};
    for (const auto& change : changes) {
        auto place = map.begin();
        change();
        EXPECT_THROW(++place, std::logic_error);
    }
}

TEST(XDictionary, IsEmptyAndUsableAfterAMove) {
    XDictionary<int, int> map{{1, 1}, {2, 2}};
    map.Remove(1);
    const XDictionary<int, int> taken = std::move(map);
    EXPECT_TRUE(map.empty());
    map[5] = 50;
    EXPECT_EQ(Joined(map.Keys()), "5");
    EXPECT_EQ(Joined(taken.Keys()), "2");
}

TEST(XDictionary, RejectsInvalidFactors) {
    const auto refuses = [](int capacity, double growth, double load) {
        try {
            XDictionary<int, int>(capacity, growth, load);
        } catch (const std::out_of_range& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(refuses(-1, 1.0, 0), "growthFactor");
    EXPECT_EQ(refuses(-1, 1.4, 0), "loadFactor");
    EXPECT_EQ(refuses(-1, 1.4, 0.5), "capacity");
    EXPECT_EQ(refuses(0, 1.01, 0.5), "");
}

TEST(XDictionary, ComparesKeysWithItsComparer) {
    struct IgnoringCase {
        static bool Equals(std::string_view a, std::string_view b) { return EqualsIgnoringCase(a, b); }
        static std::size_t GetHashCode(std::string_view key) {
            return std::hash<std::string>()(ToLower(key));
        }
    };
    XDictionary<std::string, int, IgnoringCase> map{{"Gold", 1}, {"GOLD", 2}};
    EXPECT_EQ(Joined(map.Keys()), "Gold");
    EXPECT_EQ(map.At("gold"), 2);
    EXPECT_TRUE(map.Remove("gOLD"));
}

}  // namespace bingo
