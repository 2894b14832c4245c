#include "match/PowerPlayMeter.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "match/MatchTest.h"

namespace bingo {

using State = PowerPlayState;

class PowerPlayMeterTest : public testing::Test {
  public:
    void HandleRequirementAdd(const OnRequirementAdd& requirement) {
        Requirements += fmt::format("{} {}, ", requirement.Type, requirement.AddTo);
    }

  protected:
    static constexpr int Treats = 18;

    PowerPlayMeterTest() {
        Match.Bus.AddListener<OnRequirementAdd>({this, &PowerPlayMeterTest::HandleRequirementAdd});
        Match.PowerPlays.PowerPlays = {{.id = 7, .characterId = 3001, .behaviourId = 1, .cooldown = 1000},
                                       {.id = 8, .characterId = 3002, .behaviourId = 2},
                                       {.id = 9, .characterId = 3003, .behaviourId = 3}};
        Match.Inventory.Quantities[Treats] = 2;
        Match.AddTree(1, "Waits", R"({"Nodes": [{"Id": 0, "TypeName": "WaitFramesNode",
                                      "FieldNames": ["numFramesToWait"], "FieldValues": ["5"]}]})");
        Match.AddTree(2, "Fails", R"({"Nodes": [{"Id": 0, "TypeName": "ReturnStateNode"}]})");
        TestMatchOptions options;
        options.Tuning.HopperSpeed = 999;  // no balls after the first
        options.Tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(
            BnPowerPlayMeterDto{{7, 555, 8, 9, 7}, Treats, BnItemDefId::SOFT_CURRENCY, 3});
        Match.SetUp(options);
        Match.Step();
        Requirements.clear();
    }
    std::vector<State> States() {
        std::vector<State> states;
        for (const PowerPlayMeterIcon& icon : Meter.Icons())
            states.push_back(icon.State);
        return states;
    }

    void Fire(int index) {
        Meter.HeatCollector.Fill();
        Match.Step();
        Meter.SelectIcon(index);
    }
    void UseTree(const std::string& node) {
        Match.AddTree(1, "Other", R"({"Nodes": [{"Id": 0, )" + node + "}]}");
    }

    TestMatch Match;
    PowerPlayMeter& Meter = Match->PowerPlayMeter;
    std::string Requirements;
};

TEST_F(PowerPlayMeterTest, CountsHeatInWholePoints) {
    Meter.HeatCollector.AddHeat(7);
    Meter.HeatCollector.AddHeat(0.6F);
    EXPECT_EQ(Meter.HeatCollector.HeatCurrent(), 7);
    Meter.HeatCollector.AddHeat(5);
    EXPECT_EQ(Meter.HeatCollector.HeatCurrent(), 10);
    EXPECT_EQ(Requirements, "Joy 7, Joy 5, JoyMeterFull 1, JoyWasted 2, ");
    Meter.HeatCollector.SetCurrentHeat(-3);
    Meter.HeatCollector.UpdateCurrentHeat(4.5F);
    EXPECT_EQ(Meter.HeatCollector.HeatCurrent(), 4);
    Meter.HeatCollector.Init(0);
    EXPECT_EQ(Meter.HeatCollector.GetPercentage(), 1);
}

TEST_F(PowerPlayMeterTest, FullMeterEnablesUnlockedPowerPlays) {
    Match.Inventory.Quantities[Treats] = 0;
    Meter.HeatCollector.Fill();
    Match.Step();
    EXPECT_THAT(States(), testing::Each(State::DISABLED));
    Match.Inventory.Quantities[Treats] = 1;
    Match.Step();
    EXPECT_THAT(States(),
                testing::ElementsAre(State::ENABLED, State::ENABLED, State::ENABLED, State::DISABLED));
    EXPECT_EQ(Meter.Icons()[1].CharacterId, 3002);
    EXPECT_TRUE(Meter.IsEffectReady());
    Meter.SetBusy(true);
    Match.Step();
    EXPECT_FALSE(Meter.IsEffectReady());
    EXPECT_THAT(States(), testing::Each(State::DISABLED));
}

TEST_F(PowerPlayMeterTest, SuccessfulPowerPlayIsPaidAndCoolsDown) {
    Meter.HeatCollector.Fill();
    Match.Step();
    Requirements.clear();
    Meter.SelectIcon(0);
    Meter.SelectIcon(1);  // another power play is active
    EXPECT_THAT(States(),
                testing::ElementsAre(State::ACTIVATED, State::DISABLED, State::DISABLED, State::DISABLED));
    EXPECT_FALSE(Match->IsDaubing);
    Match.PlayFor(5 / 30.0);
    EXPECT_EQ(Match.Inventory.Quantities[Treats], 2);

    Match.Step();
    EXPECT_TRUE(Match->IsDaubing);
    EXPECT_EQ(Match.Inventory.Quantities[Treats], 1);
    EXPECT_EQ(Meter.HeatCollector.HeatCurrent(), 0);
    EXPECT_EQ(Requirements, "PowerPlayUsed 1, ");

    Meter.HeatCollector.Fill();
    Match.PlayFor(29 / 30.0);
    EXPECT_THAT(States(),
                testing::ElementsAre(State::COOLDOWN, State::ENABLED, State::ENABLED, State::DISABLED));
    Match.Step();
    EXPECT_EQ(States()[0], State::ENABLED);
}

// The player keeps tapping the icons, while the meter is always full.
TEST_F(PowerPlayMeterTest, EachTreatPaysForOnePowerPlay) {
    Match.PowerPlays.PowerPlays[2].behaviourId = 1;
    Match.SetUp({.Tuning = *Match->Tuning});
    Match.Inventory.Quantities[Treats] = 9;
    for (int step = 0; step < 900; ++step) {
        Meter.HeatCollector.Fill();
        Meter.SelectIcon(step % 3);
        Match.Step();
        ASSERT_LE(std::ranges::count(States(), State::ACTIVATED), 1) << step;
    }
    EXPECT_EQ(Match.Inventory.Quantities[Treats], 0);
}

// The second power play's tree fails; the third has none.
TEST_F(PowerPlayMeterTest, FailedPowerPlayCostsNothing) {
    struct : SilentMatchView {
        void RefuseIcon(int index) override { Refused.push_back(index); }
        std::vector<int> Refused;
    } view;
    Match->Init(view);
    Meter.HeatCollector.Fill();
    Match.Step();
    for (const int index : {1, 2}) {
        Meter.SelectIcon(index);
        EXPECT_EQ(States()[index], State::ACTIVATED);
        Match.Step();
        EXPECT_TRUE(Match->IsDaubing);
        EXPECT_EQ(States()[index], State::ENABLED);
    }
    EXPECT_EQ(Match.Inventory.Quantities[Treats], 2);
    EXPECT_TRUE(Meter.HeatCollector.IsFull());
    EXPECT_THAT(view.Refused, testing::ElementsAre(1, 2));
}

TEST_F(PowerPlayMeterTest, CooldownsOfAnyLengthEnd) {
    const struct {
        int Milliseconds;
        float SecondsAdded;
        float FractionAdded;
        int Ticks;
    } cases[] = {{0, 0, 0, 1}, {5000, 0, 0, 151}, {2000, -1, 0, 30}, {2000, 0, -0.5F, 30}, {2000, -9, 0, 1}};
    for (const auto& [milliseconds, secondsAdded, fractionAdded, expected] : cases) {
        Match.PowerPlays.PowerPlays[0].cooldown = milliseconds;
        Match.Inventory.Quantities[Treats] = 1;
        Match.SetUp({.Tuning = *Match->Tuning});
        Fire(0);
        Match.PlayFor(6 / 30.0);
        Meter.AddTimeToCooldown(0, secondsAdded);
        Meter.AddPercentageToCooldown(0, fractionAdded);
        int ticks = 0;
        for (; States()[0] == State::COOLDOWN && ticks < 999; ++ticks)
            Match.Step();
        EXPECT_EQ(ticks, expected) << milliseconds << " ms";
    }
}

TEST_F(PowerPlayMeterTest, SecondTapCancelsIfAllowed) {
    struct : SilentMatchView {
        void RefuseIcon(int) override { ADD_FAILURE() << "the player cancelled it"; }
    } view;
    Match->Init(view);
    UseTree(R"("TypeName": "BingoSelectionNode")");
    Fire(0);
    for (const bool isCancellable : {false, true}) {
        Meter.IsCancellable = isCancellable;
        Meter.SelectIcon(0);
        Match.Step();
        EXPECT_EQ(States()[0], isCancellable ? State::ENABLED : State::ACTIVATED);
    }
    EXPECT_EQ(Match.Inventory.Quantities[Treats], 2);
}

TEST_F(PowerPlayMeterTest, BrokenPowerPlayReleasesTheCards) {
    UseTree(R"("TypeName": "HasInventoryQuantity")");  // throws: no inventory is registered
    Fire(0);
    Match->Cards[0].SetSelectionState(BingoCardSelection::Row, true);
    const LogTest log;
    Match.Step();
    EXPECT_EQ(log.Texts.size(), 1);
    EXPECT_FALSE(Match->Cards[0].IsSelecting);
    EXPECT_TRUE(Match->IsDaubing);
    EXPECT_EQ(Match.Inventory.Quantities[Treats], 2);
}

TEST_F(PowerPlayMeterTest, NudgesEnabledIconsInTurn) {
    struct : SilentMatchView {
        void NudgeIcon(int index) override { Nudged.push_back(index); }
        std::vector<int> Nudged;
    } view;
    Match->Init(view);
    Match.PlayFor(3);
    Meter.HeatCollector.Fill();
    Match.PlayFor(4.2);
    EXPECT_THAT(view.Nudged, testing::ElementsAre(0, 1, 2, 0));
}

}  // namespace bingo
