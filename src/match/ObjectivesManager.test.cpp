#include "match/ObjectivesManager.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"

namespace bingo {

TEST(ObjectivesManager, RequirementsCountBingosDifferently) {
    struct Call {
        int BingoCount;
        int ComboCount;
        int CardComboCount;
        int BingosRemaining;
    };
    const struct {
        const char* Type;
        int Quantity;
        std::vector<Call> Calls;
    } cases[] = {
        {"Bingo", 3, {{1, 1, 0, 2}, {3, 2, 1, 0}}},
        {"BingoPattern", 2, {{1, 1, 0, 1}}},
        {"GetBingos", 1, {{1, 1, 0, 25}, {2, 2, 0, 23}}},  // out of 26 on two cards
        {"DoubleBingo", 5, {{1, 1, 0, 5}, {1, 2, 1, 4}, {1, 3, 2, 4}, {1, 4, 3, 3}, {1, 2, 4, 3}}},
        {"FullCard", 1, {{12, 12, 0, 1}, {1, 13, 12, 0}}},
        {"LoggedIn", 1, {{9, 9, 0, 1}}},  // can't be met in a match
    };
    for (const auto& [type, quantity, calls] : cases) {
        const LogTest log;
        const EventBus bus;
        ObjectivesManager objectives(bus);
        objectives.InitGameplay(2, {type, "", quantity}, 100, 300);
        for (const Call& call : calls) {
            objectives.HandleBingoCalled({.IsUser = true,
                                          .BingoCount = call.BingoCount,
                                          .ComboCount = call.ComboCount,
                                          .CardComboCount = call.CardComboCount});
            EXPECT_EQ(objectives.BingosRemaining, call.BingosRemaining)
                << type << ", combo of " << call.ComboCount;
        }
        EXPECT_EQ(log.Texts.size(), type == std::string("LoggedIn"));
    }
}

TEST(ObjectivesManager, GetBingosIsMetByOneBingo) {
    const EventBus bus;
    ObjectivesManager objectives(bus);
    objectives.InitGameplay(1, {BnRequirementType::GetBingos, "", 1}, 100, 300);
    objectives.HandleBingoCalled({.IsUser = true, .BingoCount = 1, .ComboCount = 1});
    objectives.HandleScoreChanged(99);
    EXPECT_FALSE(objectives.IsCompletedAllMinimum());
    objectives.HandleScoreChanged(100);
    EXPECT_TRUE(objectives.IsCompletedAllMinimum());
    EXPECT_FALSE(objectives.IsCompletedAllMaximum());
}

}  // namespace bingo
