#include "online/records/BnEvent.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnEventStarThresholdsDto, Scores)
FIELDS(BnEventTeamSetupDto, RequiredCharacterIds, SlotCount)
FIELDS(BnEventRoomDto, ChapterId, RequirementId, RequirementType, RequirementQuantity, BlockerPattern,
       BingoPattern, StarThresholds, TeamSetup)
FIELDS(BnEventChallengeDto, Requirement, Condition, Quantity)
FIELDS(BnEventChallengeProgressDto, Progress)
FIELDS(BnEventPropertiesDto, Name, TypeKey, ThemeKey, LocKey, SegmentId, EntryCosts, RewardItems,
       RewardItemsRanked, RewardItemsBonus, BonusRewardInterval, FreeEntryCount, MaxEntryCount,
       MaxCompleteCount, MaxCompleteClaims, TotalRooms, ThresholdRank, StartTime, EndTime, DurationInSeconds,
       MinLevel, MaxLevel, TeamOverrides, RoomsInfo, Challenges)
FIELDS(BnEventInstanceDto, CurrentRoom, CurrentRank, Trophies, IsEntered, EntryCount, CompleteCount,
       EntryDate, ExpireDate, CompletedDate, ProcessedCompleteDate, ProcessedRankDate)
FIELDS(BnEventRewardsDto, ProcessedCompleteRewards, ProcessedRankRewards, ProcessedBonusRewards,
       TotalBonusRewardSeconds)
FIELDS(BnEventLeaderboardEntryDto, UserId, Score, SocialId)
FIELDS(BnEventLeaderboardDto, EventId, Entries)
FIELDS(BnEventDto, EventId, EventProperties, EventInstance, EventRewards, EventLeaderboard)
FIELDS(BnEventSyncResponse, ActiveEvents, ExpiredEvents)
FIELDS(BnEventSyncRequest)
FIELDS(BnGetUserEventsResponse, ActiveEvents, ExpiredEvents)
FIELDS(BnGetUserEventsRequest)
FIELDS(BnEventJoinResponse, JoinResult, TxOutputCost, EventInstance)
FIELDS(BnEventJoinRequest, EventId)
FIELDS(BnEventMatchStartNextResponse, EventId, Result, Meta, Tuning, TxOutputCost)
FIELDS(BnEventMatchStartNextRequest, EventId, RoomId, CardNumber, CharacterIds)
FIELDS(BnEventMatchReportResponse, EventId, RoomIndex, EventInstance, Result, MatchId, RoomId, ScorePrevious,
       BingoNumber, GameLength, BingosLimit, BingosOrder, Report, TxOutputStar, TxOutputReward,
       TxOutputRescue, User)
FIELDS(BnEventMatchReportRequest, EventId, MatchId, SocialId, IsQuitting, Report)
FIELDS(BnEventMatchReportDto, Outcome, Score, StarStart, StarEarned, Requirements, Requirement)

}  // namespace bingo
