#include "match/RoomBonusManager.h"

#include "foundation/Guard.h"
#include "match/BingoGame.h"

namespace bingo {

void RoomBonusManager::Table::Clear() {
    _rows.clear();
    _chanceTotal = _chanceBonusTotal = 0;
}

void RoomBonusManager::Table::Add(const Roll& row, int share) {
    _rows.push_back(row);
    _chanceTotal = ToInt(std::int64_t(_chanceTotal) + share);
    if (row.Bonus != RoomBonus::NONE)
        _chanceBonusTotal = ToInt(std::int64_t(_chanceBonusTotal) + share);
}

RoomBonusManager::Roll RoomBonusManager::Table::Draw(IRandom& random, bool forceBonus) const {
    std::int64_t chance = random.Range(0, forceBonus ? _chanceBonusTotal : _chanceTotal);
    for (const Roll& row : _rows) {
        if (forceBonus && row.Bonus == RoomBonus::NONE)
            continue;
        if (chance < row.Chance)
            return row;
        chance -= row.Chance;
    }
    return {};
}

void RoomBonusManager::InitGameplay(const BnMatchTuningDto& tuning) {
    BonusBallsEnabled = true;
    _balls.Clear();
    for (const BnRoomBonusBallDto& row : tuning.BonusBall)
        _balls.Add({row.ChanceBall, row.Bonus, row.Quantity}, row.ChanceBall);
    _squares.Clear();
    for (const BnRoomBonusCardDto& row : tuning.BonusCard)
        _squares.Add({row.ChanceCard, row.Bonus, row.Quantity}, std::max(row.ChanceCard, 0));
}

std::optional<RoomBonusManager::Roll> RoomBonusManager::TryMysteryBall(IRandom& random,
                                                                       bool forceBonus) const {
    if (!BonusBallsEnabled)
        return std::nullopt;
    const Roll roll = _balls.Draw(random, forceBonus);
    return roll.Bonus != RoomBonus::NONE ? std::optional(roll) : std::nullopt;
}

void RoomBonusManager::ActivateMysteryBall(const BingoBall& ball) {
    _game.Services.Bus.Send(OnFlipperBallActivated{ball.Bonus});
    _game.SendRequirement(BnRequirementType::FlipperBall, 1);
    _game.View->PlaySfx(AudioDefs::MYSTERY_BALL_TAPPED);
    if (ball.Bonus != RoomBonus::NONE)
        LaunchFlycons(ball);
    _game.View->UseBall(ball);
    _game.BallStack.Remove(ball);
}

void RoomBonusManager::LaunchFlycons(const BingoBall& ball) {
    const bool isDaub = ball.Bonus == RoomBonus::DAUB_SINGLE || ball.Bonus == RoomBonus::DAUB_DOUBLE;
    const std::vector<BingoSquare*> squares =
        _game.FlyconTools.GetSquareList(isDaub ? FlyconTools::ExcludeForDaub : FlyconTools::ExcludeForBonus,
                                        ball.Bonus == RoomBonus::DAUB_DOUBLE ? 2 : 1);
    if (squares.empty())
        return _game.View->PlaySfx(AudioDefs::MYSTERY_BALL_DAUB_EXPLOSION);

    for (BingoSquare* const square : squares) {
        const double seconds = 1 + _game.GameRandom.Range(0, 200) * 0.001;
        if (isDaub)
            _game.FlyconTools.CreateFlyconDaub(ball, *square, seconds);
        else
            _game.FlyconTools.CreateFlyconBonus(ball, *square, {ball.Bonus, ball.Quantity}, seconds);
    }

    const RoomBonusKind& kind = GetRoomBonusKind(ball.Bonus);
    _game.View->PlaySfx(AudioDefs::MYSTERY_BALL_DAUB_ROCKET);
    if (kind.BallVoice)
        _game.View->PlayVoice(kind.BallVoice);
    if (kind.BallRequirement)
        _game.SendRequirement(kind.BallRequirement, 1);
}

void RoomBonusManager::PopulateBonus(BingoCard& card, IRandom& random) const {
    for (BingoSquare& square : card.Squares) {
        if (square.HasStatesAny(BingoSquareState::DaubedFree))
            continue;
        const Roll roll = _squares.Draw(random, false);
        if (roll.Bonus != RoomBonus::NONE)
            square.SetBonus(BingoSquareBonus{roll.Bonus, roll.Quantity});
    }
}

void RoomBonusManager::CollectSquareBonus(BingoSquare& square) {
    if (!square.GetBonus())
        return;
    BingoSquareBonus bonus = *square.GetBonus();
    square.SetBonus(std::nullopt);
    _game.SendRequirement(BnRequirementType::BonusSquare, 1);

    if (bonus.Bonus == RoomBonus::GIFT) {
        constexpr int Gifts[] = {RoomBonus::SPINS, RoomBonus::TREATS, RoomBonus::DIAMONDS};
        bonus = {Gifts[_game.PlayerRandom.Range(0, 3)], 1};
    }
    const RoomBonusKind& kind = GetRoomBonusKind(bonus.Bonus);
    Apply(square, bonus, kind);
    Show(square, bonus, kind);
}

void RoomBonusManager::Apply(BingoSquare& square, const BingoSquareBonus& bonus, const RoomBonusKind& kind) {
    if (kind.Requirement)
        _game.SendRequirement(kind.Requirement,
                              kind.ItemDefId == BnItemDefId::SOFT_CURRENCY ? bonus.Quantity : 1);
    if (kind.ItemDefId != 0)
        _game.Services.Inventory.AddQuantity(kind.ItemDefId, bonus.Quantity);
    if (bonus.Bonus == RoomBonus::SCORE)
        _game.BingoGameStatsHandler.AddScore(bonus.Quantity);
    if (bonus.Bonus == RoomBonus::HEAT)
        _game.PowerPlayMeter.HeatCollector.AddHeat(static_cast<float>(bonus.Quantity));

    if (kind.BehaviourId == 0 && bonus.Bonus != RoomBonus::BEHAVIOUR)
        return;
    Guard([&] {
        auto tree =
            _game.Services.Behaviours.GetBehaviour(bonus.BehaviourId ? bonus.BehaviourId : kind.BehaviourId);
        if (!tree)
            return;
        tree->Blackboard.InsertEntry<BingoSquare*>("squareSource", &square);
        _game.BehaviourManager.Add(std::move(tree));
    });
}

void RoomBonusManager::Show(const BingoSquare& square, const BingoSquareBonus& bonus,
                            const RoomBonusKind& kind) {
    _game.View->PlaySfx(kind.Sound);
    _game.View->ShowEffect(square, kind.Effect);
    if (kind.FliesTo != MatchPlace::Origin) {
        _game.View->FlyIcon(square, {kind.FliesTo}, kind.Sprite, 1);
        _game.Schedule([] {}, 1);  // does nothing, but the results wait until the icon lands
    }
    if (kind.HasKicker)
        _game.View->ShowKicker(square, bonus.Quantity);
}

}  // namespace bingo
