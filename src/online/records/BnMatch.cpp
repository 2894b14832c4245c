#include "online/records/BnMatch.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnMatchMetaDto, MatchId, Type, RoomId, ChapterId, CardNumber, Opponents, CardSeed1, CardSeed2,
       GameSeed1, GameSeed2)
FIELDS(BnRoomBonusBallDto, ChanceBall, Bonus, Quantity)
FIELDS(BnRoomBonusCardDto, ChanceCard, Bonus, Quantity)
FIELDS(BnPowerPlayMeterDto, PowerPlayIds, CurrencyMeter, CurrencyPurchase, UnlockedSlotCount)
FIELDS(BnBonusBingoDto, Id, RetryIndex, ItemTxIdStandard, Quantity, TxParams)
FIELDS(BnMatchTuningDto, BallNumber, BlockerPattern, BingoPattern, StarThresholds, BingoPatternKey, BonusBall,
       BonusCard, PowerPlayMeter, BnBonusBingos, Requirements, PlayerNumber, PassRate, DistributionBingo,
       DistributionObjective, FailCount, DaubPattern, MeterMax, MeterDaub, HopperSpeed, ScoreBingoPositions,
       ScoreModifier, ComboScoreModifier, ScoreBingo, ScoreDaub, ExtraBingosAmount, BonusFlipperChance,
       BonusFreeDaubChance, SquareBonusChance)
FIELDS(BnMatchStartResponse, Result, Meta, Tuning, TxOutputCost)
FIELDS(BnMatchStartRequest, RoomId, RoomAbSegment, CardNumber, CharacterIds)
FIELDS(BnReportRequirementDto, Type, Quantity, IsMet)
FIELDS(BnMatchReportDto, Outcome, Score, StarStart, StarEarned, Requirements)
FIELDS(BnMatchReportResponse, Result, MatchId, RoomId, ScorePrevious, BingoNumber, GameLength, BingosLimit,
       BingosOrder, Report, TxOutputStar, TxOutputReward, TxOutputRescue, User)
FIELDS(BnMatchReportRequest, MatchId, Report, RoomAbSegment)
FIELDS(BnMatchPurchaseBonusBingoResponse, Result, TxOutput)
FIELDS(BnMatchPurchaseBonusBingoRequest, Id)
FIELDS(BnLeaderboardEntryDto, UserId, RoomId, Score)
FIELDS(BnMatchLeaderboardDto, UserId, RoomId, Score)
FIELDS(BnDifficultyDto, data, DataObjective)

}  // namespace bingo
