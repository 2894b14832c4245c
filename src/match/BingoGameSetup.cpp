#include <stdexcept>

#include "match/BingoGame.h"
#include "online/records/BnMatchCheck.h"
#include "player/InventoryTools.h"

namespace bingo {

std::optional<std::string> BingoGame::FindMistake(const BnMatchMetaDto* meta,
                                                  const BnMatchTuningDto* tuning) {
    if (!meta || !tuning)
        return "a record is missing";
    if (meta->CardNumber < 1 || meta->CardNumber > BingoDefines::CardNumberMax)
        return "CardNumber is " + std::to_string(meta->CardNumber);
    return bingo::FindMistake(*tuning);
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
