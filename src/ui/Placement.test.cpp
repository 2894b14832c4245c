#include "ui/Placement.h"

#include "ui/UiTest.h"

namespace bingo {

TEST_F(UiTest, LocalizesPlacements) {
    const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
        {"en-US", "1st", "2nd", "21st"}, {"fr-CA", "1er", "2e", "21e"}, {"es-MX", "1.º", "2.º", "21.º"}};
    for (const auto& [locale, first, second, twentyFirst] : cases) {
        SetLocale(locale);
        EXPECT_EQ(FormatPlacement(1), first);
        EXPECT_EQ(FormatPlacement(2), second);
        EXPECT_EQ(FormatPlacement(21), twentyFirst);
    }
}

}  // namespace bingo
