#include "online/records/BnStaticRows.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnRoomDto, id, chapterId, requirementId, bingoPatternId, blockerPatternId)
FIELDS(BnRoomTuningDto, roomId, cardNumber, starThresholds)
FIELDS(BnRoomRequirementDto, id, requirement, quantity)
FIELDS(BnRoomRewardDto, itemDefId, roomId)
FIELDS(BnRoomCostDto, roomId, cardNumber, ab, txProgram)
FIELDS(BnSettingDto, name, value)
FIELDS(BnPowerPlayDto, id, characterId, behaviourId, cooldown, isPassive)
FIELDS(BnSquarePatternDto, id, ids)
FIELDS(BnBehaviourDto, id, tree_bnBehaviourTree_id, blackboard_bnBehaviourTree_id, name)
FIELDS(BnBehaviourTreeDto, id, name)
FIELDS(BnTutorialDto, id, name, behaviourId, roomId, appState, gameEvent, meta)
FIELDS(BnGameplayTipDto, id, name, tipType, roomId, titleKey, descriptionKey, meta)
FIELDS(BnChapterDto, id, name, assetBundle, music)
FIELDS(BnStoryDto, roomId, name, assetPath, trigger)
FIELDS(BnAssetConfigDto, key, value, type)
FIELDS(BnGameplayLayoutDto, Width, Height, Cards, Path, Px, Py, Rz, Sx, Sy, Sz)
FIELDS(BnRoomEntityDto, id, bnChapter_id)
FIELDS(BnChapterEntityDto, id, name)
FIELDS(BnRoomRequirementEntityDto, id, bnRoom_id, ab, requirement, quantity, type)
FIELDS(BnRoomRewardEntityDto, id, bnRoom_id, matchStarMin, matchStarMax, progressStarMin, progressStarMax,
       itemDef_id, quantity)
FIELDS(BnRoomTuningEntityDto, id, ab, bnRoom_id, cardNumber, bingosLimit, passRate, bnDifficultyCurve_id,
       starThresholds)
FIELDS(BnRoomDifficultyCurveEntityDto, id, bnRoom_id, ab, cardCount, ballCount, distBingo, distObjective,
       failCount)
FIELDS(BnRoomBonusBallEntityDto, id, groupId, chanceBall, chanceCard, bonus, quantity)
FIELDS(BnRoomBonusCardEntityDto, id, groupId, chanceCard, bonus, quantity)
FIELDS(BnBonusBingoEntityDto, id, bnBonusBingoTag_id, retryIndex, quantity, standard_itemTx_id)
FIELDS(BnBonusBingoTagEntityDto, id, name)
FIELDS(BnChallengeRequirementEntityDto, id, requirement, quantity, confition, tier, levelMin, levelMax)
FIELDS(BnGachaItemEntityDto, id, itemDef_id, quantity, weight, shift, lossFactor)
FIELDS(BnBehaviourEntityDto, id, tree_bnBehaviourTree_id, blackboard_bnBehaviourTree_id, name)
FIELDS(BnBehaviourTreeEntityDto, id, name)
FIELDS(BnSettingEntityDto, id, name, value, isVisible)

}  // namespace bingo
