#pragma once
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// The rows of the static data. First those that the game receives:

struct BnRoomDto {
    std::int64_t id = 0;
    std::int64_t chapterId = 0;
    std::int64_t requirementId = 0;
    std::optional<std::int64_t> bingoPatternId;  // a BnSquarePatternDto, like the next
    std::optional<std::int64_t> blockerPatternId;
};
struct BnRoomTuningDto {
    std::int64_t roomId = 0;
    std::int32_t cardNumber = 0;
    Text starThresholds;  // a list of scores in JSON, from the first star to the last
};
struct BnRoomRequirementDto {
    std::int64_t id = 0;
    Text requirement;  // a BnRequirementType
    std::int32_t quantity = 0;
};
struct BnRoomRewardDto {
    std::int64_t itemDefId = 0;
    std::int64_t roomId = 0;
};
struct BnRoomCostDto {
    std::int64_t roomId = 0;
    std::int32_t cardNumber = 0;
    Text ab;  // the segment of players; empty: the default, absent: nobody
    Text txProgram;
};
struct BnSettingDto {
    Text name;
    Text value;
};
struct BnPowerPlayDto {
    std::int64_t id = 0;
    std::int64_t characterId = 0;
    std::int64_t behaviourId = 0;
    std::int32_t cooldown = 0;  // in milliseconds
    bool isPassive = false;     // runs by itself as a match begins
};
struct BnSquarePatternDto {
    std::int64_t id = 0;
    List<std::int32_t> ids;  // squares; for blockers, the kind on each square, or 0
};
struct BnBehaviourDto {
    std::int64_t id = 0;
    std::optional<std::int64_t> tree_bnBehaviourTree_id;
    std::optional<std::int64_t> blackboard_bnBehaviourTree_id;  // its values override those of the tree
    Text name;
};
struct BnBehaviourTreeDto {
    std::int64_t id = 0;
    Text name;  // of its file
};
struct BnTutorialDto {
    std::int64_t id = 0;
    Text name;
    std::int64_t behaviourId = 0;
    std::optional<std::int64_t> roomId;
    Text appState;   // entering this state makes the tutorial available
    Text gameEvent;  // the event that starts the tutorial
    Text meta;
};
struct BnGameplayTipDto {
    std::int64_t id = 0;
    Text name;
    Text tipType;                        // a GameplayTipType
    std::optional<std::int64_t> roomId;  // absent or 0: any room
    Text titleKey;
    Text descriptionKey;
    Text meta;
};
// The static data has no table of these.
struct BnChapterDto {
    std::int64_t id = 0;
    Text name;
    Text assetBundle;
    Text music;
};

TEXTS(GameplayTipType, UnlockCharacter, Blocker, ObjectivePattern, ObjectiveBingos, GamePlayRandom,
      CollectionItem);

// Rows of the tables in the data bundle.

struct BnStoryTrigger {
    static constexpr std::int32_t Pre = 0, Post = 1;
};
struct BnStoryDto {
    std::int64_t roomId = 0;
    Text name;
    Text assetPath;
    std::int32_t trigger = 0;  // a BnStoryTrigger
};
struct BnAssetConfigDto {
    Text key;
    Text value;
    Text type;
};
// The place of an object in a match, for a shape of the screen and a number of cards.
struct BnGameplayLayoutDto {
    std::int32_t Width = 0;  // only the ratio counts
    std::int32_t Height = 0;
    std::int32_t Cards = 0;
    Text Path;     // of the object in the scene
    float Px = 0;  // position
    float Py = 0;
    float Rz = 0;  // rotation, in degrees
    float Sx = 1;  // scale
    float Sy = 1;
    float Sz = 1;
};

// Rows in the format in which the services export them. tools/tuning reads some.

struct BnRoomEntityDto {
    std::int64_t id = 0;
    std::int64_t bnChapter_id = 0;
};
struct BnChapterEntityDto {
    std::int64_t id = 0;
    Text name;
};
struct BnRoomRequirementEntityDto {
    std::int64_t id = 0;
    std::int64_t bnRoom_id = 0;
    Text ab;
    Text requirement;
    std::int32_t quantity = 0;
    Text type;
};
struct BnRoomRewardEntityDto {
    std::int64_t id = 0;
    std::int64_t bnRoom_id = 0;
    std::int32_t matchStarMin = 0;
    std::int32_t matchStarMax = 0;
    std::int32_t progressStarMin = 0;
    std::int32_t progressStarMax = 0;
    std::int64_t itemDef_id = 0;
    std::int32_t quantity = 0;
};
struct BnRoomTuningEntityDto {
    std::int64_t id = 0;
    std::int32_t ab = 0;
    std::int64_t bnRoom_id = 0;
    std::int32_t cardNumber = 0;
    std::int32_t bingosLimit = 0;
    std::int32_t passRate = 0;
    std::int64_t bnDifficultyCurve_id = 0;
    Text starThresholds;
};
struct BnRoomDifficultyCurveEntityDto {
    std::int64_t id = 0;
    std::int64_t bnRoom_id = 0;
    Text ab;
    std::int32_t cardCount = 0;
    std::int32_t ballCount = 0;
    Text distBingo;
    Text distObjective;
    std::int32_t failCount = 0;
};
struct BnRoomBonusBallEntityDto {
    std::int64_t id = 0;
    std::int32_t groupId = 0;
    std::int8_t chanceBall = 0;
    std::int8_t chanceCard = 0;
    std::int32_t bonus = 0;
    std::int32_t quantity = 0;
};
struct BnRoomBonusCardEntityDto {
    std::int64_t id = 0;
    std::int32_t groupId = 0;
    std::int8_t chanceCard = 0;
    std::int32_t bonus = 0;
    std::int32_t quantity = 0;
};
struct BnBonusBingoEntityDto {
    std::int64_t id = 0;
    std::int64_t bnBonusBingoTag_id = 0;
    std::int32_t retryIndex = 0;
    std::int32_t quantity = 0;
    std::int64_t standard_itemTx_id = 0;
};
struct BnBonusBingoTagEntityDto {
    std::int64_t id = 0;
    Text name;
};
struct BnChallengeRequirementEntityDto {
    std::int64_t id = 0;
    Text requirement;
    std::int32_t quantity = 0;
    Text confition;
    std::int32_t tier = 0;
    std::int32_t levelMin = 0;
    std::int32_t levelMax = 0;
};
struct BnGachaItemEntityDto {
    std::int64_t id = 0;
    std::int64_t itemDef_id = 0;
    std::int32_t quantity = 0;
    std::int32_t weight = 0;
    std::int32_t shift = 0;
    std::int32_t lossFactor = 0;
};
struct BnBehaviourEntityDto {
    std::int64_t id = 0;
    std::int64_t tree_bnBehaviourTree_id = 0;
    std::int64_t blackboard_bnBehaviourTree_id = 0;
    Text name;
};
struct BnBehaviourTreeEntityDto {
    std::int64_t id = 0;
    Text name;
};
struct BnSettingEntityDto {
    std::int64_t id = 0;
    Text name;
    Text value;
    std::int8_t isVisible = 0;
};

}  // namespace bingo
