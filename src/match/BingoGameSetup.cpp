#include <numeric>
#include <stdexcept>

#include "match/BingoGame.h"
#include "player/InventoryTools.h"

namespace bingo {
namespace {

constexpr int OpponentCallsMax = 100'000;  // far more than any room has; limits the time for drawing them

bool AreSquares(const List<int>& pattern) {
    return std::ranges::all_of(pattern,
                               [](int square) { return square >= 0 && square < BingoCard::NumberSquares; });
}

bool IsDistribution(const List<int>& weights, int ballNumber) {
    return ballNumber >= 1 && std::ssize(weights) >= ballNumber &&
           std::ranges::all_of(weights, [](int weight) { return weight >= 0; });
}

double SumOf(const List<int>& weights, int ballNumber) {
    return std::accumulate(weights.begin(), weights.begin() + ballNumber, 0.0);
}

}  // namespace

std::optional<std::string> BingoGame::FindMistake(const BnMatchMetaDto* meta,
                                                  const BnMatchTuningDto* tuning) {
    if (!meta || !tuning)
        return "a record is missing";
    if (meta->CardNumber < 1 || meta->CardNumber > BingoDefines::CardNumberMax)
        return "CardNumber is " + std::to_string(meta->CardNumber);
    if (tuning->StarThresholds.size() < 3)
        return "StarThresholds has fewer than 3 scores";
    if (tuning->Requirements.empty())
        return "Requirements is empty";
    if (!AreSquares(tuning->DaubPattern))
        return "DaubPattern names a square that no card has";
    if (!AreSquares(tuning->BingoPattern))
        return "BingoPattern names a square that no card has";
    if (tuning->BlockerPattern.size() > BingoCard::NumberSquares)
        return "BlockerPattern has more entries than a card has squares";
    if (!IsDistribution(tuning->DistributionBingo, tuning->BallNumber))
        return "DistributionBingo does not have a weight for each of BallNumber balls";
    if (!IsDistribution(tuning->DistributionObjective, tuning->BallNumber))
        return "DistributionObjective does not have a weight for each of BallNumber balls";

    const double bingos = SumOf(tuning->DistributionBingo, tuning->BallNumber);
    const double players = SumOf(tuning->DistributionObjective, tuning->BallNumber);
    if (std::max(bingos, players) > std::numeric_limits<int>::max())
        return "a distribution has too large weights";
    if (players > 0 && bingos / players * tuning->PlayerNumber > OpponentCallsMax)
        return "the opponents would call bingo more than " + std::to_string(OpponentCallsMax) + " times";
    return std::nullopt;
}

// The order of these steps decides what draws first from each generator, so it is part of the rules.
void BingoGame::InitGameplay(std::shared_ptr<const BnMatchMetaDto> meta,
                             std::shared_ptr<const BnMatchTuningDto> tuning) {
    if (const auto mistake = FindMistake(meta.get(), tuning.get()))
        throw std::invalid_argument("This is not a match: " + *mistake + ".");

    BehaviourManager.Reset();
    _timedActions.Clear();
    BingoGameInput.Reset();
    Balls.clear();
    BallStack.Init();
    Frame = 0;
    IsDaubing = HopperPaused = false;

    Meta = std::move(meta);
    Tuning = std::move(tuning);
    GameRandom = {Meta->GameSeed1, Meta->GameSeed2};
    PlayerRandom = {Meta->CardSeed1, Meta->CardSeed2};
    OpponentRandom = {Meta->GameSeed1, Meta->CardSeed2};

    _actionCreator.Init(*Tuning, GameRandom);
    BallHopper.InitGameplay(2, Tuning->HopperSpeed);
    ObjectivesManager.InitGameplay(Meta->CardNumber, Tuning->Requirements[0], Tuning->StarThresholds[0],
                                   Tuning->StarThresholds[2]);
    BingoGameStatsHandler.InitGameplay(
        _actionCreator.BingoLimit,
        Services.Inventory.GetQuantity(InventoryTools::GetStarItemDefId(Meta->RoomId)));
    RoomBonusManager.InitGameplay(*Tuning);
    OpponentsManager.Init(Meta->Opponents, Tuning->PlayerNumber, ObjectivesManager.BingosRequiredMax,
                          Services.Player ? Services.Player->GetFacebookUserId() : Text());
    OpponentActionManager.Init(_actionCreator);

    Cards = std::span(_cards).first(Meta->CardNumber);
    for (BingoCard& card : Cards) {
        card.Populate(Tuning->DaubPattern, Tuning->BingoPattern, PlayerRandom);
        RoomBonusManager.PopulateBonus(card, PlayerRandom);
    }
    BlockerManager.Reset();
    for (BingoCard& card : Cards)
        for (std::size_t index = 0; index < Tuning->BlockerPattern.size(); ++index)
            if (Tuning->BlockerPattern[index] > 0)
                BlockerManager.CreateBlocker(card.Squares[index], Tuning->BlockerPattern[index]);

    PowerPlayMeter.Init(Tuning->PowerPlayMeter ? *Tuning->PowerPlayMeter : BnPowerPlayMeterDto(),
                        Tuning->MeterMax);
    BonusBingosHandler.InitGameplay(Tuning->BnBonusBingos);
    View->InitGameplay(*this);
}

}  // namespace bingo
