#include "match/RoomBonus.h"

#include <algorithm>

#include "online/records/BnCommon.h"

namespace bingo {

static constexpr RoomBonusKind RoomBonusKinds[] = {
    {.Bonus = RoomBonus::SCORE,
     .Sprite = "IMG_rewards_points",
     .FliesTo = MatchPlace::StarMeter,
     .HasKicker = true,
     .Requirement = BnRequirementType::EarnCoins,
     .BallRequirement = BnRequirementType::FlipperBallGold,
     .BallVoice = AudioDefs::MYSTERY_BALL_SCORE_VO},
    {.Bonus = RoomBonus::SPINS,
     .Sprite = "IMG_rewards_spins",
     .Sound = AudioDefs::SQUARE_BONUS_COLLECT_SPINS,
     .Effect = "IMG_rewards_spins",
     .HasKicker = true,
     .Requirement = BnRequirementType::EarnSpins,
     .ItemDefId = BnItemDefId::SPIN,
     .BallRequirement = BnRequirementType::FlipperBallSpins},
    {.Bonus = RoomBonus::DAUB_SINGLE,
     .Sprite = "IMG_freedaub",
     .BallRequirement = BnRequirementType::FlipperBallSingleDaub,
     .BallVoice = AudioDefs::MYSTERY_BALL_DAUB_VO},
    {.Bonus = RoomBonus::DAUB_DOUBLE,
     .Sprite = "IMG_freedaub",
     .BallRequirement = BnRequirementType::FlipperBallDoubleDaub,
     .BallVoice = AudioDefs::MYSTERY_BALL_DOUBLE_DAUB_VO},
    {.Bonus = RoomBonus::HEAT,
     .Sprite = "IMG_rewards_recharge",
     .Sound = AudioDefs::SQUARE_BONUS_COLLECT_HEAT,
     .Effect = "IMG_rewards_recharge",
     .FliesTo = MatchPlace::Heat,
     .Requirement = BnRequirementType::EarnHeat,
     .BallRequirement = BnRequirementType::FlipperBallHeat},
    {.Bonus = RoomBonus::TREATS,
     .Sprite = "IMG_rewards_treats",
     .Sound = AudioDefs::SQUARE_BONUS_COLLECT_TREATS,
     .Effect = "IMG_rewards_treats",
     .FliesTo = MatchPlace::Currency,
     .HasKicker = true,
     .Requirement = BnRequirementType::EarnTreats,
     .ItemDefId = BnItemDefId::TREATS,
     .BallRequirement = BnRequirementType::FlipperBallTreats,
     .BallVoice = AudioDefs::MYSTERY_BALL_TREATS_VO},
    {.Bonus = RoomBonus::BINGO,
     .Sprite = "IMG_rewards_bingo",
     .Sound = AudioDefs::MYSTERY_BALL_DAUB_ROCKET,
     .Effect = "IMG_rewards_bomb",
     .BehaviourId = 60020},
    {.Bonus = RoomBonus::BOMB,
     .Sprite = "IMG_rewards_bomb",
     .Sound = AudioDefs::MYSTERY_BALL_DAUB_ROCKET,
     .Effect = "IMG_rewards_bomb",
     .BehaviourId = 60010},
    {.Bonus = RoomBonus::DIAMONDS,
     .Sprite = "IMG_rewards_diamond",
     .Effect = "IMG_rewards_diamond",
     .HasKicker = true,
     .Requirement = BnRequirementType::EarnDiamonds,
     .ItemDefId = BnItemDefId::SOFT_CURRENCY},
    {.Bonus = RoomBonus::ROCKET,
     .Sprite = "IMG_rewards_rocket",
     .Sound = AudioDefs::MYSTERY_BALL_DAUB_ROCKET,
     .Effect = "IMG_rewards_bomb",
     .BehaviourId = 60000},
    {.Bonus = RoomBonus::DIAMOND_BAG,
     .Sprite = "IMG_rewards_diamondbag",
     .Effect = "IMG_rewards_diamond",
     .HasKicker = true,
     .Requirement = BnRequirementType::EarnDiamonds,
     .ItemDefId = BnItemDefId::SOFT_CURRENCY},
    {.Bonus = RoomBonus::GIFT, .Sprite = "IMG_rewards_box"},
};

const RoomBonusKind& GetRoomBonusKind(int bonus) {
    static constexpr RoomBonusKind Other;
    const auto* const kind = std::ranges::find(RoomBonusKinds, bonus, &RoomBonusKind::Bonus);
    return kind != std::end(RoomBonusKinds) ? *kind : Other;
}

}  // namespace bingo
