#include "online/records/BnEventDefinition.h"

#include <stdexcept>

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnEventMetaData)
FIELDS(BnEventItemQuantity, itemDefId, quantity)
FIELDS(BnEventChallenge, requirement, condition, quantity)
FIELDS(BnEventPropertyData, eventType, themeKey, locKey, userSegmentId, freeEntryCount, hopperSpeeds,
       minBonusSeconds, maxBonusSeconds, bonusSeconds, bonusRewards, completeRewards, rankedRewards,
       entryCosts, challenges)
FIELDS(BnEventChallengeProgress, progress)
FIELDS(BnEventInstanceMetaData, challenges)
FIELDS(BnEventTeamSetup, characterIds, slotCount)
FIELDS(BnEventStarThreshold, scores)
FIELDS(BnEventRoomReward, matchStarMin, matchStarMax, progressStarMin, progressStarMax, itemDefId, quantity)
FIELDS(BnEventRoomSetupData, chapterId, ballNumber, playerNumber, requirementIds, blockerPatternId,
       blockerPattern, bingoPatternId, bingoPattern, bingoPatternKey, bonusBallGroupId, bonusCardGroupId,
       bonusBingoTypeId, teamSetup, starThresholds, rewards)
FIELDS(BnEventRoomSeriesData, rooms)

const BnEventRoomSetupData* GetRoomSetup(const BnEventRoomSeriesData& series, std::int32_t roomSeriesIndex) {
    if (roomSeriesIndex < 0)
        throw std::out_of_range("roomSeriesIndex");
    const auto index = static_cast<std::size_t>(roomSeriesIndex);
    return index < series.rooms.size() ? &series.rooms[index] : nullptr;
}

}  // namespace bingo
