#include "match/DaubingTool.h"

#include "match/BingoGame.h"

namespace bingo {

void DaubingTool::Daub(BingoSquare& square, bool isFreeDaub, bool showVfx) {
    if (square.HasStatesAny(BingoSquareState::CombinedUndaubable))
        return _game.View->PlaySfx(AudioDefs::DAUB_NONE);

    BingoCard& card = *square.Card;
    const bool counts = isFreeDaub || _game.BallHopper.IsBallCalled(square.GetValue());
    if (square.HasStatesAny(BingoSquareState::BlockedDaubable)) {
        if (counts)  // a hit, which the blocker's tree waits for
            _game.BingoGameInput.DaubSquare(card.Id, square.CardSquareIndex);
        return;
    }
    if (!isFreeDaub && square.HasStatesAny(BingoSquareState::DaubedUser))
        return card.RemoveDaub(square, BingoSquareState::DaubedUser);

    square.SetStates(isFreeDaub ? BingoSquareState::DaubedFree : BingoSquareState::DaubedUser);
    card.DaubedBitmask |= 1 << square.CardSquareIndex;
    if (counts)
        CountDaub(square, isFreeDaub, showVfx);
    else
        _game.SendRequirement(BnRequirementType::IncorrectDaub, 1);
    _game.View->PlaySfx(AudioDefs::NEW_DAUB);
}

void DaubingTool::CountDaub(BingoSquare& square, bool isFreeDaub, bool showVfx) {
    BingoCard& card = *square.Card;
    card.BingoBitmask |= 1 << square.CardSquareIndex;
    if (square.GetBonus())
        _game.RoomBonusManager.CollectSquareBonus(square);
    else if (showVfx)
        _game.View->ShowEffect(square, "vfx_starspinner");

    square.SetStates(BingoSquareState::DaubedCorrectly);
    _game.BingoGameStatsHandler.AddScoreDaub();
    _game.PowerPlayMeter.HeatCollector.AddHeat(static_cast<float>(_game.Tuning->MeterDaub));
    _game.BingoGameInput.DaubSquare(card.Id, square.CardSquareIndex);
    _game.SendRequirement(BnRequirementType::Daub, 1);
    if (!isFreeDaub)
        _game.SendRequirement(BnRequirementType::CorrectDaub, 1);
}

void DaubingTool::EnqueueDaub(BingoSquare& square, bool isFreeDaub) {
    _game.Schedule([this, &square, isFreeDaub] { Daub(square, isFreeDaub); }, 0);
}

void DaubingTool::AutoDaub(int ballValue) {
    for (BingoCard& card : _game.Cards) {
        BingoSquare* const square = card.GetSquareByValue(ballValue);
        if (square && !square->HasStatesAny(BingoSquareState::DaubedFree | BingoSquareState::DaubedUser))
            Daub(*square, false);
    }
}

void DaubingTool::DaubSquaresCalled() {
    for (BingoCard& card : _game.Cards)
        for (BingoSquare& square : card.Squares)
            if (!square.HasStatesAny(BingoSquareState::CombinedDaubed) &&
                _game.BallHopper.IsBallCalled(square.GetValue()))
                Daub(square, false);
}

void DaubingTool::BingoAllCards() {
    for (BingoCard& card : _game.Cards)
        _game.BingoGameCallHandler.OnBingoCallUser(card, false, true);
}

}  // namespace bingo
