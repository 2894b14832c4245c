#pragma once
#include "online/records/BnCommon.h"
#include "online/records/ItemTx.h"
#include "online/records/MatchOutcome.h"

namespace bingo {

ENUM(BnMatchType, MatchStandard, MatchEvent)
ENUM(CharacterState, Lost, Found, Rescued)

// The players of a match, and the random seeds from which its cards and balls are drawn.
struct BnMatchMetaDto {
    std::int64_t MatchId = 0;
    BnMatchType Type = BnMatchType::MatchStandard;
    std::int64_t RoomId = 0;
    std::int64_t ChapterId = 0;
    std::int32_t CardNumber = 0;
    List<Text> Opponents;  // social ids of friends; strangers fill the other seats
    std::int32_t CardSeed1 = 0;
    std::int32_t CardSeed2 = 0;
    std::int32_t GameSeed1 = 0;
    std::int32_t GameSeed2 = 0;
};

// Rows of the tables from which bonuses are drawn. The chance is a weight.
struct BnRoomBonusBallDto {
    std::int32_t ChanceBall = 0;
    std::int32_t Bonus = 0;  // a RoomBonus; 0 is none
    std::int32_t Quantity = 0;
};
struct BnRoomBonusCardDto {
    std::int32_t ChanceCard = 0;
    std::int32_t Bonus = 0;
    std::int32_t Quantity = 0;
};

struct BnPowerPlayMeterDto {
    List<std::int64_t> PowerPlayIds;  // in the order of the slots
    std::int64_t CurrencyMeter = 0;   // the item that power plays are paid with
    std::int64_t CurrencyPurchase = 0;
    std::int64_t UnlockedSlotCount = 0;
};

// An offer of extra bingos, made when a match has no bingos left, but still has balls and unreached
// objectives.
struct BnBonusBingoDto {
    std::int64_t Id = 0;
    std::int32_t RetryIndex = 0;
    std::int64_t ItemTxIdStandard = 0;  // the transaction that is run if the player accepts
    std::int32_t Quantity = 0;
    List<ItemTxParamDto> TxParams;  // shown instead of the transaction's price (negative) and reward
};

// The tuning of a match, which depends on its room and number of cards.
struct BnMatchTuningDto {
    std::int32_t BallNumber = 0;        // the number of balls that the distributions cover
    List<std::int32_t> BlockerPattern;  // for each square the kind of its blocker, or 0
    List<std::int32_t> BingoPattern;    // the squares that win; absent: the usual patterns
    List<std::int32_t> StarThresholds;  // scores
    Text BingoPatternKey;
    List<BnRoomBonusBallDto> BonusBall;
    List<BnRoomBonusCardDto> BonusCard;
    std::shared_ptr<BnPowerPlayMeterDto> PowerPlayMeter;
    List<BnBonusBingoDto> BnBonusBingos;
    List<BnRequirementDto> Requirements;
    std::int32_t PlayerNumber = 0;
    std::int32_t PassRate = 0;             // in percent
    List<std::int32_t> DistributionBingo;  // weights of the opponents' bingos, per ball
    List<std::int32_t> DistributionObjective;
    std::int32_t FailCount = 0;
    List<std::int32_t> DaubPattern;    // squares that begin daubed
    std::int32_t MeterMax = 0;         // heat
    std::int32_t MeterDaub = 0;        // heat for a daub
    double HopperSpeed = 0;            // seconds between balls
    List<double> ScoreBingoPositions;  // factors, by the position of a bingo in the match
    double ScoreModifier = 0;
    double ComboScoreModifier = 0;
    std::int32_t ScoreBingo = 0;
    std::int32_t ScoreDaub = 0;
    std::int32_t ExtraBingosAmount = 0;
    std::int32_t BonusFlipperChance = 0;
    std::int32_t BonusFreeDaubChance = 0;
    std::int32_t SquareBonusChance = 0;
};

TEXTS(BnMatchStartResult, SUCCESS, FAILURE_CANNOT_AFFORD, FAILURE_INVALID_POWERPLAY, FAILURE_UNKNOWN);
struct BnMatchStartResponse {
    Text Result;
    std::shared_ptr<BnMatchMetaDto> Meta;
    std::shared_ptr<BnMatchTuningDto> Tuning;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutputCost;
};
struct BnMatchStartRequest {
    using Route = Post<"/bnMatchStart", BnMatchStartResponse, Access::Session, IfLost::IsRefunded>;
    std::int64_t RoomId = 0;
    Text RoomAbSegment;
    std::int32_t CardNumber = 0;
    List<std::int64_t> CharacterIds;
};

struct BnReportRequirementDto {
    Text Type;
    std::int64_t Quantity = 0;
    bool IsMet = false;
};
struct BnMatchReportDto {
    MatchOutcome Outcome = MatchOutcome::None;  // decided by the services
    std::int64_t Score = 0;
    std::int64_t StarStart = 0;
    std::int64_t StarEarned = 0;
    List<BnReportRequirementDto> Requirements;
};

TEXTS(BnMatchReportResult, SUCCESS, FAILURE_INVALID, FAILURE_UNKNOWN);
struct BnMatchReportResponse {
    Text Result;
    std::int64_t MatchId = 0;
    std::int64_t RoomId = 0;
    std::int64_t ScorePrevious = 0;  // the best of earlier wins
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
struct BnMatchReportRequest {
    using Route = Post<"/bnMatchReport", BnMatchReportResponse, Access::Session, IfLost::IsRetried>;
    std::int64_t MatchId = 0;
    std::shared_ptr<BnMatchReportDto> Report;
    Text RoomAbSegment;
};

TEXTS(BnMatchPurchaseBonusBingoResult, SUCCESS, FAILURE_INVALID, FAILURE_TRANSACTION);
struct BnMatchPurchaseBonusBingoResponse {
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
};
struct BnMatchPurchaseBonusBingoRequest {
    using Route = Post<"/bnMatchPurchaseBonusBingo", BnMatchPurchaseBonusBingoResponse, Access::Session,
                       IfLost::IsRefunded>;
    std::int64_t Id = 0;  // of the BnBonusBingoDto
};

struct BnLeaderboardEntryDto {
    std::int64_t UserId = 0;
    std::int64_t RoomId = 0;
    std::int64_t Score = 0;
};
struct BnMatchLeaderboardDto {
    std::int64_t UserId = 0;
    std::int64_t RoomId = 0;
    std::int64_t Score = 0;
};
struct BnDifficultyDto {
    List<std::int32_t> data;
    List<std::int32_t> DataObjective;
};
struct BnStats {
    static constexpr auto StatHighscore = "highScore";
};

}  // namespace bingo
