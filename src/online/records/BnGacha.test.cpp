#include "online/records/BnGacha.h"

#include <gtest/gtest.h>

#include "online/records/BnMatch.h"

namespace bingo {

TEST(BnGachaTools, AssignsItemsToLayouts) {
    using Tools = BnGachaTools;
    // Ids of items, and the layouts that they select.
    const std::pair<std::int64_t, std::int32_t> offsets[] = {{0, 0},     {199, 0},   {200, 200},   {399, 300},
                                                             {599, 500}, {600, 600}, {12345, 600}, {-1, 600}};
    for (const auto& [id, offset] : offsets)
        EXPECT_EQ(Tools::GetOffsetForTableEntryId(id), offset) << id;

    EXPECT_EQ(Tools::GetWheelLayoutIndex(CharacterState::Lost, 4), 0);
    EXPECT_EQ(Tools::GetWheelLayoutIndex(CharacterState::Found, 1), 0);
    EXPECT_EQ(Tools::GetWheelLayoutIndex(CharacterState::Found, 7), 0);
    EXPECT_EQ(Tools::GetWheelLayoutIndex(CharacterState::Rescued, 4), 400);

    const auto layouts = Tools::WheelLayoutCollection({{.id = 201}, {.id = 1}, {.id = 200}});
    EXPECT_EQ(layouts.size(), 2u);
    EXPECT_EQ(layouts.At(200).at(1).id, 200);
}

}  // namespace bingo
