#include "foundation/fields/Convert.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(Convert, RejectsInvalidValues) {
    EXPECT_EQ(FromText<int>(" +42\n"), 42);
    EXPECT_EQ(FromText<std::int8_t>("-128"), -128);
    EXPECT_EQ(FromText<double>("1.5e3"), 1500);
    EXPECT_EQ(FromText<bool>(" True "), true);
    for (const char* text : {"", "4x", "1.0", "+-4", "2147483648", "-2147483649", "0x10"})
        EXPECT_FALSE(FromText<int>(text)) << text;
    EXPECT_FALSE(FromText<std::int8_t>("128"));
    EXPECT_FALSE(FromText<std::uint16_t>("-1"));
    EXPECT_EQ(FromText<char16_t>("é"), u'é');
    EXPECT_FALSE(FromText<char16_t>("xy"));
    EXPECT_FALSE(FromText<double>("nan"));
    EXPECT_FALSE(FromText<bool>("1"));
}

struct Size {
    float width = 0;
    std::optional<std::int32_t> depth;
};
FIELDS(Size, width, depth)

TEST(Convert, WritesRecordsAndJsonValues) {
    EXPECT_EQ(ToText(Size{1.5, 3}), "1.5,3");
    EXPECT_EQ(ToText(FromText<Size>("2").value()), "2,");
    EXPECT_EQ(ToText(Value(3.0)), "3");
    EXPECT_EQ(ToText(Value("as it is")), "as it is");
    EXPECT_EQ(ToText(Value()), "");
    EXPECT_EQ(ToText(Value(List<Value>{1, "x"})), "[1,\"x\"]");
}

ENUM(Medal, Bronze, Silver, Gold = 5, Best = 5)

TEST(Convert, EnumsUseTheirExactNames) {
    EXPECT_EQ(FromText<Medal>("Gold"), Medal::Gold);
    EXPECT_EQ(ToText(Medal::Gold), "Best") << "the last of two names";
    EXPECT_FALSE(FromText<Medal>("gold"));
    EXPECT_FALSE(FromText<Medal>("5"));
    EXPECT_THROW(ToText(Medal(2)), std::out_of_range);
}

TEST(Convert, AbsentMembersHaveNoDisplayValue) {
    const Size size{.width = 1.5};
    EXPECT_EQ(GetDisplayValue(*TypeOf<Size>().Find("width"), &size), "1.5");
    EXPECT_TRUE(GetDisplayValue(*TypeOf<Size>().Find("depth"), &size).IsAbsent());
}

}  // namespace bingo
