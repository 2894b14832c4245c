#include "tools/monkey/Monkey.h"

#include <gmock/gmock.h>

#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "ui/PopupSystem.h"

namespace bingo {
namespace {

using testing::HasSubstr;

// His diary, and then the fault.
std::string Play(const Monkey::Options& options, double seconds, const std::string& cue = "",
                 const std::function<void()>& sabotage = {}) {
    std::string diary;
    Monkey monkey(options, [&](const std::string& line) {
        if (line.find("at rest") == line.npos)  // memory differs
            diary += line + "\n";
        if (sabotage && line.find(cue) != line.npos)
            sabotage();
    });
    const std::optional<Fault> fault = monkey.Play(seconds);
    return fault ? diary + "FAULT: " + fault->What : diary;
}

class MonkeyTest : public testing::TestWithParam<Monkey::Options> {};

TEST_P(MonkeyTest, FindsNothing) {
    EXPECT_THAT(Play(GetParam(), 120), Not(HasSubstr("FAULT")));
}

INSTANTIATE_TEST_SUITE_P(Seeds, MonkeyTest,
                         testing::Values(Monkey::Options{1}, Monkey::Options{2}, Monkey::Options{3},
                                         Monkey::Options{.Seed = 4, .Fuzzes = true},
                                         Monkey::Options{.Seed = 5, .Fuzzes = true}));

TEST(Monkey, ASeedRepeatsItself) {
    EXPECT_EQ(Play({.Seed = 1}, 40), Play({.Seed = 1}, 40));
}

TEST(Monkey, FindsWhatIsBrokenForHim) {
    const auto playWith = [](const char* cue, const std::function<void()>& sabotage) {
        return Play({.Seed = 1}, 20, cue, sabotage);
    };
    EXPECT_THAT(playWith("for the map", [] { LogException(std::runtime_error("ouch")); }),
                HasSubstr("FAULT: the log says: ouch"));
    EXPECT_THAT(playWith("for the map", [] { BingoService::Popup->InteractionBlocker->SetBlocking(true); }),
                HasSubstr("nothing to tap"));
    EXPECT_THAT(playWith("at rest", [] { BingoService::Inventory->AddQuantity(BnItemDefId::TREATS, 1); }),
                HasSubstr("but the server says"));
}

TEST(Growth, IsWhatNeverStops) {
    const auto watch = [](int risingMinutes) {
        Growth growth;
        for (int minute = 0; minute < 600; minute += 5)
            growth.Check({.Objects = 9000 + 5 * std::min(minute, risingMinutes) + minute % 3}, minute * 60);
    };
    EXPECT_NO_THROW(watch(90));
    EXPECT_THROW(watch(600), Fault);
}

}  // namespace
}  // namespace bingo
