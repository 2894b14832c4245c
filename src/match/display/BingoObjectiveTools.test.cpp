#include "match/display/BingoObjectiveTools.h"

#include <gtest/gtest.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"

namespace bingo {

TEST(BingoObjectiveTools, DescribesTheGoalsOfARoom) {
    EventBus bus;
    Registered<BingoLocalization> texts{BingoService::Localization, bus};
    texts->Add("BN_RR_GetBingos", "Get a bingo or more");
    texts->Add("BN_RR_GetBingos_P", "Get [needed] bingos or more");
    texts->Add("Combo_2_P", "dobles");
    const struct {
        const char* Requirement;
        int Quantity;
        const char* Title;  // texts that are not added come back as their ids
    } cases[] = {
        {"Bingo", 1, "Prefix_Get 1 Title_Bingo"},           {"Bingo", 0, "Prefix_Get 0 Title_Bingos"},
        {"BingoPattern", 2, "Prefix_Get 2 Title_Patterns"}, {"TripleBingo", 0, "Prefix_Get 0 Combo_3 Combo"},
        {"FullCard", 2, "Prefix_Get 2 Combo_13 Combos"},    {"GetBingos", 1, "Get a bingo or more"},
        {"GetBingos", 3, "Get 3 bingos or more"},           {"DoubleBingo", 1, "Prefix_Get 1 Combo_2 Combo"},
        {"DoubleBingo", 2, "Prefix_Get 2 dobles Combos"},   {"LoggedIn", 1, ""},
    };
    for (const auto& [requirement, quantity, title] : cases)
        EXPECT_EQ(BingoObjectiveTools::GetObjectiveTitleStrings(requirement, quantity).ToString(), title);
    EXPECT_EQ(BingoObjectiveTools::GetObjectiveTitleStringsBonusBingos(2).ToString(),
              "Play_on_with 2 Title_Bingos");
}

}  // namespace bingo
