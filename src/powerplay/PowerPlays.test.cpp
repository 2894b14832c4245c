#include <gmock/gmock.h>

#include <bit>

#include "foundation/LogTest.h"
#include "match/TranscriptTest.h"
#include "powerplay/PowerPlayManager.h"
#include "powerplay/PowerPlayTest.h"

namespace bingo {
namespace {

constexpr int Treats = 18;

TestMatchOptions RoomWith(std::int64_t powerPlayId) {
    TestMatchOptions options{.Seed = 7, .Cards = 2};
    options.Tuning.HopperSpeed = 1;
    options.Tuning.BlockerPattern = {0, 0, 0, 0, 1};
    options.Tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(
        BnPowerPlayMeterDto{{powerPlayId}, Treats, BnItemDefId::SOFT_CURRENCY, 1});
    return options;
}

void PlayFor(TestMatch& match, double seconds) {
    for (const double end = match.Time.FixedTime() + seconds; match.Time.FixedTime() < end;) {
        match.Step();
        if (match->IsDaubing)
            match->DaubingTool.DaubSquaresCalled();
    }
}

// Taps the first square that can be selected, if any.
void ChooseSquare(TestMatch& match) {
    for (BingoCard& card : match->Cards)
        for (BingoSquare& square : card.Squares)
            if (square.HasStatesAny(BingoSquareState::HasSelection))
                return match->TapSquare(square);
}

struct StoredPowerPlay {
    const char* Name;
    std::int64_t Id;
};
class PowerPlays : public testing::TestWithParam<StoredPowerPlay> {};

}  // namespace

// Records the same match each time, from the moment the meter is full. The effects of the power play are the
// differences from none.txt.
TEST_P(PowerPlays, MatchTheirTranscripts) {
    const auto& [name, id] = GetParam();
    TestMatch match;
    AddStoredPowerPlays(match);
    match.Inventory.Quantities[Treats] = 5;
    match.SetUp(RoomWith(id));
    PlayFor(match, 15);

    Transcript transcript(match);
    match->PowerPlayMeter.HeatCollector.Fill();
    match.Step();
    if (id != 0)
        match->PowerPlayMeter.SelectIcon(0);
    match.Step();
    ChooseSquare(match);
    PlayFor(match, 10);

    transcript.Text += fmt::format("\n{} points, {} treats left\n", match->BingoGameStatsHandler.ScoreTotal(),
                                   match.Inventory.Quantities[Treats]);
    for (int row = 0; row < BingoCard::NumberRows; ++row) {
        for (BingoCard& card : match->Cards) {
            transcript.Text += "  ";
            for (int column = 0; column < BingoCard::NumberColumns; ++column) {
                const BingoSquare& square = card.GetSquare(column, row);
                transcript.Text += square.HasStatesAny(BingoSquareState::CombinedBlocker)   ? '#'
                                   : square.HasStatesAny(BingoSquareState::DaubedFree)      ? '*'
                                   : square.HasStatesAny(BingoSquareState::DaubedCorrectly) ? 'o'
                                   : square.GetBonus()                                      ? '+'
                                                                                            : '.';
            }
        }
        transcript.Text += '\n';
    }
    transcript.ExpectStored("src/powerplay/transcripts", name);
}
INSTANTIATE_TEST_SUITE_P(, PowerPlays,
                         testing::Values(StoredPowerPlay{"none", 0}, StoredPowerPlay{"daub-random", 1},
                                         StoredPowerPlay{"daub-chosen", 2},
                                         StoredPowerPlay{"double-points", 3}, StoredPowerPlay{"add-balls", 4},
                                         StoredPowerPlay{"bonuses", 5}, StoredPowerPlay{"clear-blocker", 6}),
                         [](const auto& info) {
                             std::string name = info.param.Name;
                             std::erase(name, '-');
                             return name;
                         });

// Daubs a bonus in the middle of the second column, and checks which squares it daubs.
TEST(SquareBonuses, DaubFurtherSquares) {
    for (const auto& [bonus, daubed] : {std::pair(RoomBonus::ROCKET, std::vector{5, 6, 7}),
                                        {RoomBonus::BOMB, {1, 2, 3, 6, 7, 8, 11, 12, 13}},
                                        {RoomBonus::BINGO, {2, 7, 12, 17, 22}}}) {
        TestMatch match;
        AddStoredPowerPlays(match);
        match->HopperPaused = true;
        BingoCard& card = match->Cards[0];
        card.Squares[7].SetBonus(BingoSquareBonus{.Bonus = bonus});
        match->DaubingTool.Daub(card.Squares[7], true);
        match.PlayFor(1);
        std::vector<int> squares;
        for (const BingoSquare& square : card.Squares)
            if (square.HasStatesAny(BingoSquareState::DaubedCorrectly))
                squares.push_back(square.CardSquareIndex);
        EXPECT_EQ(squares, daubed) << GetRoomBonusKind(bonus).Sprite;
    }
}

TEST(PassivePowerPlays, DaubEachCardBeforeTheMatch) {
    TestMatch match({.Cards = 4});
    AddStoredPowerPlays(match);
    match->HopperPaused = true;
    const Transcript transcript(match);
    PowerPlayManager powerPlays(match.Behaviours, match.PowerPlays);
    powerPlays.ApplyEffects({3000, 3003});
    while (powerPlays.HasBehaviours()) {
        powerPlays.Tick();
        match.Step();
    }
    match.PlayFor(1);
    for (const BingoCard& card : match->Cards)
        EXPECT_EQ(std::popcount(unsigned(card.BingoBitmask)), 1);
    EXPECT_THAT(transcript.Text, testing::Not(testing::HasSubstr("from icon"))) << "none was fired";
}

// Shows what a new power play still lacks.
TEST(StoredPowerPlays, HaveTreesTextsPicturesAndCharacters) {
    const LogTest logged;
    TestMatch match;
    AddStoredPowerPlays(match);
    for (const BnBehaviourDto& behaviour : StoredStaticData().bnBehaviour)
        EXPECT_TRUE(match.Behaviours.GetBehaviour(behaviour.id)) << behaviour.name;
    EXPECT_THAT(logged.Texts, testing::IsEmpty());

    const auto has = [](const char* file, const std::string& text) {
        return ReadFile(SOURCE_DIR "/content/" + std::string(file)).value().find(text) != std::string::npos;
    };
    for (const BnPowerPlayDto& powerPlay : StoredStaticData().bnPowerPlay) {
        SCOPED_TRACE(powerPlay.id);
        EXPECT_TRUE(match.Behaviours.GetBehaviour(powerPlay.behaviourId));
        EXPECT_TRUE(has("Bundles/Builtin/Loc/localization.csv",
                        powerPlay.isPassive ? fmt::format("\nBN_Passive_{},", powerPlay.characterId)
                                            : fmt::format("\nBN_PN_{},", powerPlay.id)));
        EXPECT_NE(powerPlay.characterId, 0);
        EXPECT_TRUE(powerPlay.isPassive || has("Builtin/Templates/Parts/PowerPlayIcon.template",
                                               fmt::format("PowerPlay=\"{}\"", powerPlay.id)));
    }
}

}  // namespace bingo
