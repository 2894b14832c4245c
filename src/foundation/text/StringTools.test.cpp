#include "foundation/text/StringTools.h"

#include <gmock/gmock.h>

namespace bingo {
using testing::ElementsAre;

TEST(StringTools, ConvertsCaseInEveryLanguage) {
    EXPECT_EQ(ToUpper("crème brûlée, ñandú, œuf"), "CRÈME BRÛLÉE, ÑANDÚ, ŒUF");
    EXPECT_EQ(ToLower("ÉLODIE Ω 🎱"), "élodie ω 🎱");
    EXPECT_TRUE(EqualsIgnoringCase("Été", "ÉTÉ"));
    EXPECT_FALSE(EqualsIgnoringCase("Ete", "ÉTÉ"));
}

TEST(StringTools, UppercaseFirstTakesOneWordOrAll) {
    EXPECT_EQ(UppercaseFirst("écus d'or ET d'argent", true), "Écus d'or ET d'argent");
    EXPECT_EQ(UppercaseFirst("écus d'or ET d'argent", false), "Écus D'or Et D'argent");
    EXPECT_EQ(UppercaseFirst("3 free-daubs, 1st day", false), "3 Free-Daubs, 1st Day");
    EXPECT_EQ(UppercaseFirst("", true), "");
}

TEST(StringTools, ShortenNeverSplitsACharacter) {
    EXPECT_EQ(Shorten("Zoë", 3), "Zoë");
    EXPECT_EQ(Shorten("Zoë 🎱 Müller", 5), "Zoë 🎱...");
    EXPECT_EQ(Shorten("", 3), "");
}

TEST(StringTools, TrimKeepsInnerBlanks) {
    EXPECT_EQ(Trim(" \tjoe the cat\r\n"), "joe the cat");
    EXPECT_EQ(Trim(" \n "), "");
    EXPECT_EQ(Trim(""), "");
}

TEST(StringTools, SplitKeepsEmptyParts) {
    EXPECT_THAT(Split("shop__3_", '_'), ElementsAre("shop", "", "3", ""));
    EXPECT_THAT(Split("", '_'), ElementsAre(""));
}

TEST(StringTools, ReplaceAllStartsWithTheLastToken) {
    EXPECT_EQ(ReplaceAll("[name] reached [level]! Well done, [name].", {{"[name]", "Ann"}, {"[level]", 7}}),
              "Ann reached 7! Well done, Ann.");
    EXPECT_EQ(ReplaceAll("[reward]", {{"[count]", 3}, {"[reward]", "[count] treats"}}), "3 treats");
    EXPECT_EQ(ReplaceAll("[a]", {{"[a]", "[a][a]"}}), "[a][a]");
    EXPECT_EQ(ReplaceAll("[Name]", {{"[name]", "Ann"}, {"", "x"}}), "[Name]");
}

TEST(StringTools, AbsentIsNotEmpty) {
    EXPECT_TRUE(IsEqual({}, {}));
    EXPECT_FALSE(IsEqual({}, ""));
    EXPECT_TRUE(IsEqualNotNull("", ""));
    EXPECT_FALSE(IsEqualNotNull({}, {}));
    EXPECT_EQ(WithDefault(Text(), "a") + WithDefault("", "b") + WithDefault("c", "d"), "abc");
}

TEST(StringTools, AroundStaysWithinTheBytes) {
    EXPECT_EQ(Around("0123456789", 5, 2), "3456");
    EXPECT_EQ(Around("0123456789", 1, 2), "0123");
    EXPECT_EQ(Around("0123456789", 8, 2), "");
    EXPECT_EQ(Around("0123456789", 0, 9), "0123456789");
}

}  // namespace bingo
