#pragma once
#include "online/records/BnCommon.h"
#include "online/records/BnMatch.h"
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// Timed events. Each is a series of rooms on its own map.

struct BnEventStarThresholdsDto {
    List<std::int32_t> Scores;
};
struct BnEventTeamSetupDto {
    List<std::int64_t> RequiredCharacterIds;  // characters that take the first slots
    std::int64_t SlotCount = 0;               // negative: as many as the player owns
};
struct BnEventRoomDto {
    std::int64_t ChapterId = 0;
    std::int64_t RequirementId = 0;
    Text RequirementType;
    std::int64_t RequirementQuantity = 0;
    List<std::int32_t> BlockerPattern;  // as in BnMatchTuningDto
    List<std::int32_t> BingoPattern;
    List<BnEventStarThresholdsDto> StarThresholds;
    std::shared_ptr<BnEventTeamSetupDto> TeamSetup;  // absent: the player's own team
};
struct BnEventChallengeDto {
    Text Requirement;
    Text Condition;
    std::int32_t Quantity = 0;
};
struct BnEventChallengeProgressDto {
    std::int32_t Progress = 0;
};

struct BnEventPropertiesDto {
    Text Name;  // only one event of each name is shown
    Text TypeKey;
    Text ThemeKey;   // selects the event's assets
    Text LocKey;     // part of the keys of the event's texts
    Text SegmentId;  // empty: for every player
    List<BnItemQuantityDto> EntryCosts;
    List<BnItemQuantityDto> RewardItems;
    List<BnItemQuantityDto> RewardItemsRanked;
    List<BnItemQuantityDto> RewardItemsBonus;
    std::int32_t BonusRewardInterval = 0;
    std::int32_t FreeEntryCount = 0;
    std::optional<std::int32_t> MaxEntryCount;
    std::optional<std::int32_t> MaxCompleteCount;
    std::optional<std::int32_t> MaxCompleteClaims;
    std::int32_t TotalRooms = 0;
    std::int32_t ThresholdRank = 0;  // the number of top ranks that earn RewardItemsRanked
    std::optional<Date> StartTime;
    std::optional<Date> EndTime;
    std::optional<std::int32_t> DurationInSeconds;
    std::int32_t MinLevel = 0;
    std::int32_t MaxLevel = 0;  // the event ends once the player reaches this level; 0: never
    List<std::int64_t> TeamOverrides;
    List<BnEventRoomDto> RoomsInfo;
    List<BnEventChallengeDto> Challenges;
};

// The player's progress in an event.
struct BnEventInstanceDto {
    std::int32_t CurrentRoom = 0;             // the index of the next room to play
    std::optional<std::int32_t> CurrentRank;  // 0 is the best
    List<std::int32_t> Trophies;              // stars, by the index of the room
    bool IsEntered = false;
    std::int32_t EntryCount = 0;
    std::int32_t CompleteCount = 0;
    std::optional<Date> EntryDate;
    std::optional<Date> ExpireDate;  // overrides the end of the event
    std::optional<Date> CompletedDate;
    std::optional<Date> ProcessedCompleteDate;
    std::optional<Date> ProcessedRankDate;
};
struct BnEventRewardsDto {
    std::shared_ptr<ItemTxResponse::TxOutputDto> ProcessedCompleteRewards;
    std::shared_ptr<ItemTxResponse::TxOutputDto> ProcessedRankRewards;
    std::shared_ptr<ItemTxResponse::TxOutputDto> ProcessedBonusRewards;
    std::int32_t TotalBonusRewardSeconds = 0;
};
struct BnEventLeaderboardEntryDto {
    Text UserId;
    Text Score;
    Text SocialId;
};
struct BnEventLeaderboardDto {
    Text EventId;
    List<BnEventLeaderboardEntryDto> Entries;  // the best first
};

struct BnEventDto {
    std::int64_t EventId = 0;
    std::shared_ptr<BnEventPropertiesDto> EventProperties;
    std::shared_ptr<BnEventInstanceDto> EventInstance;  // absent: never entered
    std::shared_ptr<BnEventRewardsDto> EventRewards;    // already granted
    std::shared_ptr<BnEventLeaderboardDto> EventLeaderboard;
};

struct BnEventSyncResponse {
    List<BnEventDto> ActiveEvents;
    List<BnEventDto> ExpiredEvents;
};
struct BnEventSyncRequest {
    using Route = Post<"/bnEventSync", BnEventSyncResponse>;
};

struct BnGetUserEventsResponse {
    List<BnEventDto> ActiveEvents;
    List<BnEventDto> ExpiredEvents;
};
struct BnGetUserEventsRequest {
    using Route = Post<"/bnGetUserEvents", BnGetUserEventsResponse>;
};

TEXTS(BnEventJoinResult, EVENT_JOIN_SUCCESS, EVENT_JOIN_FAILED_INSUFFICIENT_FUNDS, EVENT_JOIN_FAILED_EXPIRED,
      EVENT_JOIN_FAILED_MAX_REACHED, EVENT_JOIN_FAILED_UNKNOWN);
struct BnEventJoinResponse {
    Text JoinResult;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputCost;
    std::shared_ptr<BnEventInstanceDto> EventInstance;
};
struct BnEventJoinRequest {
    using Route = Post<"/bnEventJoin", BnEventJoinResponse>;
    std::int64_t EventId = 0;
};

struct BnEventMatchStartNextResponse {
    std::int64_t EventId = 0;
    Text Result;  // a BnMatchStartResult
    std::shared_ptr<BnMatchMetaDto> Meta;
    std::shared_ptr<BnMatchTuningDto> Tuning;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputCost;
};
struct BnEventMatchStartNextRequest {
    using Route = Post<"/bnEventMatchStartNext", BnEventMatchStartNextResponse>;
    std::int64_t EventId = 0;
    std::int64_t RoomId = 0;
    std::int32_t CardNumber = 0;
    List<std::int64_t> CharacterIds;
};

struct BnEventMatchReportResponse {
    std::int64_t EventId = 0;
    std::int32_t RoomIndex = 0;
    std::shared_ptr<BnEventInstanceDto> EventInstance;
    Text Result;  // this and all further members are as in BnMatchReportResponse
    std::int64_t MatchId = 0;
    std::int64_t RoomId = 0;
    std::int64_t ScorePrevious = 0;
    std::int32_t BingoNumber = 0;
    std::int32_t GameLength = 0;
    std::int32_t BingosLimit = 0;
    std::int32_t BingosOrder = 0;
    std::shared_ptr<BnMatchReportDto> Report;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputStar;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputReward;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputRescue;
    std::shared_ptr<BnUserDto> User;
};
struct BnEventMatchReportRequest {
    using Route = Post<"/bnEventMatchReport", BnEventMatchReportResponse, Access::Session, IfLost::IsRetried>;
    std::int64_t EventId = 0;
    std::int64_t MatchId = 0;
    Text SocialId;
    bool IsQuitting = false;
    std::shared_ptr<BnMatchReportDto> Report;
};
struct BnEventMatchReportDto {
    MatchOutcome Outcome = MatchOutcome::None;
    std::int64_t Score = 0;
    std::int64_t StarStart = 0;
    std::int64_t StarEarned = 0;
    List<BnReportRequirementDto> Requirements;
    List<BnReportRequirementDto> Requirement;
};

}  // namespace bingo
