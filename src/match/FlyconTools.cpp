#include "match/FlyconTools.h"

#include "match/BingoGame.h"

namespace bingo {

// --- Flights ---

void FlyconTools::CreateFlyconDaub(MatchPlace from, BingoSquare& to, double seconds) {
    _game.Schedule([this, &to] { LandDaub(to, AudioDefs::MYSTERY_BALL_DAUB_EXPLOSION); }, seconds);
    ShowDaub(from, to, seconds);
}

void FlyconTools::CreateFlyconExtraDaub(MatchPlace from, BingoSquare& to) {
    _game.Schedule(
        [this, &to] {
            if (LandDaub(to, AudioDefs::EXTRA_DAUB_LANDING))
                _game.BingoGameCallHandler.OnBingoCallUser(*to.Card, false, false);
        },
        1);
    ShowDaub(from, to, 1);
}

void FlyconTools::CreateFlyconBonus(MatchPlace from, BingoSquare& to, BingoSquareBonus bonus,
                                    double seconds) {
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
    if (square.HasStatesAny(BingoSquareState::HasBonus))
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
    for (BingoCard& card : _game.Cards) {
        std::vector<BingoSquare*> squares = CreateValidSquaresList({&card, 1}, excludeStates);
        std::erase_if(squares, [this](const BingoSquare* square) {
            return _game.BallHopper.IsBallCalled(square->GetValue());
        });
        Shuffle(squares, _game.GameRandom);
        squares.resize(std::min<std::size_t>(squares.size(), perCard));
        chosen.insert(chosen.end(), squares.begin(), squares.end());
    }
    return chosen;
}

std::vector<BingoSquare*> FlyconTools::GetSquareListTotal(int excludeStates, int total) {
    if (total <= 0)
        return {};  // without drawing a random number
    std::vector<BingoSquare*> squares = CreateValidSquaresList(_game.Cards, excludeStates);
    Shuffle(squares, _game.GameRandom);
    squares.resize(std::min<std::size_t>(squares.size(), total));
    return squares;
}

}  // namespace bingo
