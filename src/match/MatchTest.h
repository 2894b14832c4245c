#pragma once
#include <map>

#include "app/BingoService.h"
#include "behaviour/BehaviourTreeCodecJson.h"
#include "foundation/saving/Files.h"
#include "match/BingoGame.h"

namespace bingo {

// A room where only cards and balls are random: no opponents, bonuses or blockers.
inline BnMatchTuningDto PlainTuning() {
    BnMatchTuningDto tuning;
    tuning.BallNumber = BingoDefines::BallNumber;
    tuning.StarThresholds = {1000, 2500, 5000};
    tuning.Requirements = {{BnRequirementType::Bingo, "", 99}};
    tuning.DistributionBingo = std::vector<int>(BingoDefines::BallNumber, 1);
    tuning.DistributionObjective = tuning.DistributionBingo;
    tuning.PassRate = 100;
    tuning.HopperSpeed = 3;
    tuning.ScoreBingo = 100;
    tuning.ScoreDaub = 10;
    tuning.MeterMax = 10;
    tuning.MeterDaub = 1;
    return tuning;
}

// A room with opponents, bonuses and blockers.
inline BnMatchTuningDto RichTuning() {
    BnMatchTuningDto tuning = PlainTuning();
    tuning.HopperSpeed = 2;
    tuning.DaubPattern = {12};
    tuning.BlockerPattern = {0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 12};
    tuning.BonusBall = {
        {80, RoomBonus::NONE, 0}, {10, RoomBonus::DAUB_DOUBLE, 0}, {10, RoomBonus::SCORE, 50}};
    tuning.BonusCard = {{90, RoomBonus::NONE, 0}, {5, RoomBonus::GIFT, 1}, {5, RoomBonus::HEAT, 3}};
    tuning.ScoreBingoPositions = {3, 2, 1.5};
    tuning.PlayerNumber = 30;
    tuning.StarThresholds = {300, 800, 1500};
    tuning.BnBonusBingos = {{.Id = 1, .Quantity = 99}};
    tuning.PassRate = 60;
    for (int ball = 0; ball < tuning.BallNumber; ++ball) {
        tuning.DistributionBingo[ball] = std::max(0, ball - 15);
        tuning.DistributionObjective[ball] = std::max(0, 60 - std::abs(ball - 45) * 3);
    }
    return tuning;
}

class TestInventory : public IBingoInventory {
  public:
    std::map<std::int64_t, std::int64_t> Quantities;
    std::int64_t GetQuantity(std::int64_t itemDefId) const override {
        const auto found = Quantities.find(itemDefId);
        return found != Quantities.end() ? found->second : 0;
    }
    bool HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const override {
        return GetQuantity(itemDefId) >= quantity;
    }
    void AddQuantity(std::int64_t itemDefId, std::int64_t quantity) override {
        Quantities[itemDefId] += quantity;
    }
};

class TestPowerPlays : public IPowerPlayData {
  public:
    std::vector<BnPowerPlayDto> PowerPlays;
    const BnPowerPlayDto* GetPowerPlayById(std::int64_t id) const override {
        return FindBy(PowerPlays, &BnPowerPlayDto::id, id);
    }
    const BnPowerPlayDto* GetPowerPlayByCharacterId(std::int64_t characterId) const override {
        return FindBy(PowerPlays, &BnPowerPlayDto::characterId, characterId);
    }
};

struct TestMatchOptions {
    int Seed = 1;
    int Cards = 1;
    BnMatchTuningDto Tuning = PlainTuning();
};

// A match with its own clock and services, where time passes only when the test says so:
//
//     TestMatch match({.Seed = 7, .Cards = 2});
//     match->HopperPaused = true;
//     match.PlayFor(60);
//     EXPECT_EQ(match->BallHopper.BallSequence, 0);
class TestMatch {
  public:
    explicit TestMatch(const TestMatchOptions& options = {}) {
        AddTree(50, "Blocker");
        AddTree(1, "BlockerSand");
        AddTree(11, "BlockerBallGreen");
        AddTree(12, "BlockerBallYellow");
        SetUp(options);
    }

    BingoGame& operator*() { return *_game; }
    BingoGame* operator->() { return &*_game; }

    // Sets up another match, which begins at once.
    void SetUp(const TestMatchOptions& options) {
        auto meta = std::make_shared<BnMatchMetaDto>();
        meta->RoomId = 1;
        meta->CardNumber = options.Cards;
        meta->CardSeed1 = options.Seed;
        meta->CardSeed2 = options.Seed + 1000;
        meta->GameSeed1 = options.Seed + 2000;
        meta->GameSeed2 = options.Seed + 3000;
        _game->InitGameplay(meta, std::make_shared<BnMatchTuningDto>(options.Tuning));
        Begin();
    }
    void Begin() {
        _game->BallHopper.TimeAfterBall = _game->BallHopper.TimeBetweenBalls;  // the first ball comes at once
        _game->IsDaubing = true;
    }

    void Step() {
        Time.AdvanceStep();
        _game->Tick();
    }
    void PlayFor(double seconds) {
        for (int steps = ToInt(seconds * Clock::StepsPerSecond); steps > 0; --steps)
            Step();
    }

    // Adds a tree, of content/behaviour or written as JSON, and a behaviour of the same id that starts it.
    void AddTree(int id, const std::string& name, const std::string& json = "") {
        if (!json.empty())
            _treeTexts[name] = json;
        _trees.push_back({id, name});
        _behaviours.push_back({id, id, std::nullopt, name});
        Behaviours.Init(_behaviours, _trees, "{}");
    }

    Clock Time;
    EventBus Bus;
    ManualConfigProvider Config;
    TestInventory Inventory;
    TestPowerPlays PowerPlays;
    BehaviourData Behaviours{[this](const std::string& name) {
        const auto text = _treeTexts.find(name);
        const std::optional<std::string> json =
            text != _treeTexts.end() ? text->second
                                     : ReadFile(SOURCE_DIR "/content/behaviour/" + name + ".json");
        return json ? std::optional(CompileTree(*json)) : std::nullopt;
    }};

  private:
    std::map<std::string, std::string> _treeTexts;
    List<BnBehaviourTreeDto> _trees;
    List<BnBehaviourDto> _behaviours;
    Registered<BingoGame> _game{BingoService::Game,
                                MatchServices{Time, Bus, Config, Inventory, Behaviours, PowerPlays}};
};

}  // namespace bingo
