#include "match/FlyconTools.h"

#include "match/BingoGame.h"

namespace bingo {

// --- Flights ---

void FlyconTools::FlyDaub(MatchPlace from, BingoSquare& to, double seconds) {
    _game.Schedule([this, &to] { LandDaub(to, AudioDefs::MYSTERY_BALL_DAUB_EXPLOSION); }, seconds);
    ShowDaub(from, to, seconds);
}

void FlyconTools::FlyExtraDaub(MatchPlace from, BingoSquare& to) {
    _game.Schedule(
        [this, &to] {
            if (LandDaub(to, AudioDefs::EXTRA_DAUB_LANDING))
                _game.BingoGameCallHandler.OnBingoCallUser(*to.Card, false, false);
        },
        1);
    ShowDaub(from, to, 1);
}

void FlyconTools::FlyBonus(MatchPlace from, BingoSquare& to, BingoSquareBonus bonus, double seconds) {
    const std::string sprite = !bonus.Sprite.empty() ? bonus.Sprite : GetRoomBonusKind(bonus.Bonus).Sprite;
    _game.Schedule([this, &to, bonus = std::move(bonus)] { LandBonus(to, bonus); }, seconds);
    _game.View->FlyIcon(from, to, sprite, seconds);
    _game.View->PlaySfx(AudioDefs::EXTRA_DAUB_FLYING);
}

void FlyconTools::ShowDaub(MatchPlace from, const BingoSquare& to, double seconds) {
    _game.View->FlyDaub(from, to, seconds);
    _game.View->PlaySfx(AudioDefs::EXTRA_DAUB_FLYING);
}

// --- Landings: much may have happened to the square meanwhile ---

bool FlyconTools::LandDaub(BingoSquare& square, const char* audioId) {
    if (square.HasStatesAny(ExcludeForDaub)) {
        Refuse(square);
        return false;
    }
    _game.DaubingTool.Daub(square, true);
    square.Card->Display->ShowAnimation(square);
    _game.View->PlaySfx(audioId);
    return true;
}

void FlyconTools::LandBonus(BingoSquare& square, const BingoSquareBonus& bonus) {
    if (square.GetBonus())
        return Refuse(square);

    square.SetBonus(bonus);
    square.Card->Display->ShowAnimation(square);
    if (square.HasStatesAny(BingoSquareState::CombinedBlocker))
        _game.View->PlaySfx(AudioDefs::BLOCKER_SAND);
    _game.View->PlaySfx(bonus.Bonus == RoomBonus::SPINS   ? AudioDefs::MYSTERY_BALL_SPINS
                        : bonus.Bonus == RoomBonus::SCORE ? AudioDefs::MYSTERY_BALL_SCORE
                                                          : AudioDefs::EXTRA_DAUB_LANDING);
    if (square.HasStatesAny(BingoSquareState::CombinedCounted))
        _game.RoomBonusManager.CollectSquareBonus(square);
}

void FlyconTools::Refuse(const BingoSquare& square) {
    _game.View->PlaySfx(AudioDefs::POWERPLAY_CANCELED);
    _game.View->ShowEffect(square, "VFX_whiff");
}

// --- Targets ---

std::vector<BingoSquare*> FlyconTools::GetSquareList(int excludeStates, int perCard) {
    std::vector<BingoSquare*> chosen;
    std::vector<BingoSquare*> candidates;
    for (BingoCard& card : _game.Cards) {
        candidates.clear();
        for (BingoSquare& square : card.Squares)
            if (!square.HasStatesAny(excludeStates) && !_game.BallHopper.IsBallCalled(square.GetValue()))
                candidates.push_back(&square);
        Shuffle(candidates, _game.GameRandom);
        candidates.resize(std::min<std::size_t>(candidates.size(), perCard));
        chosen.insert(chosen.end(), candidates.begin(), candidates.end());
    }
    return chosen;
}

std::vector<BingoSquare*> FlyconTools::GetSquareListTotal(int excludeStates, int total) {
    std::vector<BingoSquare*> chosen;
    if (total <= 0)
        return chosen;
    for (BingoCard& card : _game.Cards)
        for (BingoSquare& square : card.Squares)
            if (!square.HasStatesAny(excludeStates))
                chosen.push_back(&square);
    Shuffle(chosen, _game.GameRandom);
    chosen.resize(std::min<std::size_t>(chosen.size(), total));
    return chosen;
}

}  // namespace bingo
