#include "online/records/BnCommon.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnItemQuantityDto, ItemDefId, Quantity)
FIELDS(BnRequirementDto, Type, Condition, Quantity)
FIELDS(BnRequirementStateDto, Type, Quantity)
FIELDS(BnChallengeDto, Key, DateStarted, DateClaimed, MinutesOffset, MinutesDuration, Requirements)
FIELDS(BnUserDto, user_id, lastLogin, androidLoginCount, iosLoginCount, amazonLoginCount, facebookLoginCount,
       editorLoginCount, lastLoginPlatform, level, purchaseCount, gamesPlayed, challengeProgress,
       lastBonusRewardClaim)
FIELDS(BnFeedbackInfoDto, Net, DModel, VDevice, VVendor, VTexture, VMemory, OS, PROC, RAM, Build, Server,
       DeviceId, SocialId, UserId)
FIELDS(UserMeta, Progress, BingoCount, CharacterTeam)

}  // namespace bingo
