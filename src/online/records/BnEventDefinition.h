#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

// An event's definition inside the services. The game gets a BnEventDto instead, and the stand-in server
// doesn't use these records.

struct BnEventMetaData {};

struct BnEventItemQuantity {
    std::int64_t itemDefId = 0;
    std::int64_t quantity = 0;
};
struct BnEventChallenge {
    Text requirement;
    Text condition;
    std::int32_t quantity = 0;
};
struct BnEventPropertyData {
    Text eventType;
    Text themeKey;
    Text locKey;
    Text userSegmentId;
    std::int32_t freeEntryCount = 0;
    List<double> hopperSpeeds;
    std::int32_t minBonusSeconds = 0;
    std::int32_t maxBonusSeconds = 0;
    std::int32_t bonusSeconds = 0;
    List<BnEventItemQuantity> bonusRewards;
    List<BnEventItemQuantity> completeRewards;
    List<BnEventItemQuantity> rankedRewards;
    List<BnEventItemQuantity> entryCosts;
    List<BnEventChallenge> challenges;
};

struct BnEventChallengeProgress {
    std::int32_t progress = 0;
};
struct BnEventInstanceMetaData {
    List<BnEventChallengeProgress> challenges;
};

struct BnEventTeamSetup {
    List<std::int64_t> characterIds;
    std::int32_t slotCount = 0;
};
struct BnEventStarThreshold {
    List<std::int32_t> scores;
};
struct BnEventRoomReward {
    std::int32_t matchStarMin = 0;
    std::int32_t matchStarMax = 0;
    std::int32_t progressStarMin = 0;
    std::int32_t progressStarMax = 0;
    std::int64_t itemDefId = 0;
    std::int64_t quantity = 0;
};
struct BnEventRoomSetupData {
    std::int64_t chapterId = 0;
    std::int32_t ballNumber = 0;
    std::int32_t playerNumber = 0;
    List<std::int64_t> requirementIds;
    std::int64_t blockerPatternId = 0;
    Text blockerPattern;
    std::int64_t bingoPatternId = 0;
    Text bingoPattern;
    Text bingoPatternKey;
    std::int32_t bonusBallGroupId = 0;
    std::int32_t bonusCardGroupId = 0;
    std::int32_t bonusBingoTypeId = 0;
    std::shared_ptr<BnEventTeamSetup> teamSetup;
    List<BnEventStarThreshold> starThresholds;
    List<BnEventRoomReward> rewards;
};
struct BnEventRoomSeriesData {
    List<BnEventRoomSetupData> rooms;
};
// Returns null after the last room. Throws for a negative index.
const BnEventRoomSetupData* GetRoomSetup(const BnEventRoomSeriesData& series, std::int32_t roomSeriesIndex);

}  // namespace bingo
