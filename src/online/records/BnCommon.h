#pragma once
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// Records and constants that the bingo services share.

struct BnItemQuantityDto {
    std::int64_t ItemDefId = 0;
    std::int64_t Quantity = 0;
};
struct BnRequirementDto {
    Text Type;  // a BnRequirementType
    Text Condition;
    std::int64_t Quantity = 0;
};
struct BnRequirementStateDto {
    Text Type;
    std::int64_t Quantity = 0;  // so far
};

// The daily challenge.
struct BnChallengeDto {
    std::int32_t Key = 0;
    Date DateStarted;
    std::optional<Date> DateClaimed;
    std::int32_t MinutesOffset = 0;
    std::int32_t MinutesDuration = 0;
    List<BnRequirementDto> Requirements;
};

// What the services store about a player.
struct BnUserDto {
    std::int64_t user_id = 0;
    Date lastLogin;
    std::int32_t androidLoginCount = 0;
    std::int32_t iosLoginCount = 0;
    std::int32_t amazonLoginCount = 0;
    std::int32_t facebookLoginCount = 0;
    std::int32_t editorLoginCount = 0;
    Text lastLoginPlatform;
    std::int64_t level = 0;  // the highest room won in the story
    std::int32_t purchaseCount = 0;
    std::int32_t gamesPlayed = 0;
    std::shared_ptr<BnChallengeDto> challengeProgress;
    std::optional<Date> lastBonusRewardClaim;
};

struct BnFeedbackInfoDto {
    Text Net;
    Text DModel;
    Text VDevice;
    Text VVendor;
    std::int32_t VTexture = 0;
    std::int32_t VMemory = 0;
    Text OS;
    Text PROC;
    std::int32_t RAM = 0;
    Text Build;
    Text Server;
    Text DeviceId;
    Text SocialId;
    std::int32_t UserId = 0;
};
struct UserMeta {
    std::int32_t Progress = 0;
    std::int32_t BingoCount = 0;
    List<std::int32_t> CharacterTeam;
};

// Named constants. They aren't enumerations, since the records contain plain values.

struct BnContentSupportVersion {
    static constexpr int Legacy = 0, AssetBundle = 1, SocialChallenges = 2, Hardening = 3,
                         PassivePowerPlays = 4;
};
struct BnVersionDefault {
    static constexpr auto Name = "1", Code = "1", Source = "0";
};
struct CharacterTeamDefines {
    static constexpr int TeamSlotQuantityMax = 3;
};
struct ChallengeDefines {
    static constexpr int ChallengeRequirementNumber = 3;
};
struct BnEventTypeId {
    static constexpr std::int64_t ScheduledSeries = 10, ScheduledRankedSeries = 11,
                                  ScheduledGachaWheelAccess = 12, ProgressionUnlockedSeries = 20,
                                  PersistentSeries = 30;
};
struct BnGiftDefId {
    static constexpr std::int64_t GiftSendCurrencyDiamond = 500, GiftRequestCurrencyDiamond = 600,
                                  GiftInviteSentReward = 20020, GiftInviteAcceptReward = 20030;
};
struct BnItemDefIdOffset {
    static constexpr std::int64_t CHARACTER_OFFSET = 3000, COLLECTION_OFFSET = 4000, STAR_OFFSET = 200000;
};
struct BnItemDefTag {
    static constexpr std::int64_t Invalid = -1, Playerstat = 1, Progress = 2, StoreItem = 3, RoomKey = 4,
                                  Character = 7, Collection = 8;
};
struct BnItemSlotId {
    static constexpr std::int64_t DEFAULT = 0;
};
struct BnItemTxVersion {
    static constexpr int Ignore = -1;
};
struct BnItemTxIdOffset {
    static constexpr std::int64_t CharacterFoundOffset = 2000, CharacterRescueOffset = 3000,
                                  CollectionGiftOffset = 4000, CollectionRemoveOffset = 5000,
                                  CollectionPurchaseOffset = 6000, MatchCostOffset = 40000;
};
struct BnItemTxTag {
    static constexpr std::int64_t Invalid = -1, Use = 1, Earn = 2, Own = 3, Unknown = 4,
                                  PurchaseTreatItemDef = 5, CollectionEarn = 6, CollectionPurchase = 7,
                                  CharacterUnlock = 8, CharacterRescue = 9, TreatPackPurchase = 10,
                                  CollectionGift = 11, CollectionRemove = 12;
};
struct BnRewardTableId {
    static constexpr std::int64_t BonusRewardTableOffset = 100000, DefaultBonusRewardTable = 100100;
};
struct BnPurchaseSkuBundle {
    static constexpr auto External = "com.zarn.bingo.", Fyber = "com.fyber.", ItemTx = "com.itemtx.";
};

struct BnItemDefId {
    static constexpr std::int64_t INVALID_ID = 0, SPIN = 8, SOFT_CURRENCY = 13, TREATS = 18,
                                  TokenAdWatch = 19, TicketEventEntry = 20, TicketBonusBingo = 21,
                                  TicketLuckyNumber = 22, TicketDiscountStore = 23, TokenBankedReward = 24;
    static constexpr std::int64_t AccessChallenges = 600, AccessGameEvents = 601, AccessProfile = 602,
                                  AccessWheel = 603, AccessLuckyNumbers = 604;
    static constexpr std::int64_t LuckyNumber = 755, TeamSlot = 800;
    static constexpr std::int64_t Rewarded_Link_Zarn = 2000, Rewarded_Link_Facebook = 2001,
                                  Rewarded_Invite_Send = 2002, Rewarded_Invite_Accept = 2003,
                                  Rewarded_Migration_1 = 2004, Rewarded_Like_Facebook = 2005,
                                  Rewarded_Invite_All = 2006;
    static constexpr std::int64_t CharacterDefault = 3000, CharacterAutoRescue = 3000;
};
struct BnItemTxId {
    static constexpr std::int64_t Invalid = -1, BuySpinDiamondsCharacterLost = 21,
                                  BuySpinDiamondsCharacterFound = 22, BuySpinSpins = 23, Meter = 191,
                                  GrantAccessGameEvents = 601, GainWatchAdTokenItemTx = 700,
                                  ConvertWatchAdTokenDiamondsItemTx = 701, ConsumeWatchAdTokenItemTx = 702,
                                  BuyOneLuckyNumber = 800;
    static constexpr std::int64_t RewardLinkZarn = 20000, RewardLinkFacebook = 20010,
                                  RewardInviteSend = 20020, RewardInviteAccept = 20030,
                                  RewardMigration1 = 20040, RewardLikeFacebook = 20050,
                                  RewardInviteAll = 20060;
};

// What objectives, challenges and statistics count.
TEXTS(BnRequirementType, Bingo, BallsCalled, BingoLines, BingoPattern, BonusSquare, Daub, DoubleBingo,
      EarnCoins, EarnHeat, EarnSpins, EarnDiamonds, EarnTreats, FirstBingo, FirstSecondBingo, FlipperBall,
      FlipperBallDoubleDaub, FlipperBallSingleDaub, GetBingos, IncorrectDaub, Joy, JoyMeterFull, NonupleBingo,
      OctupleBingo, PerfectDaub, QuadrupleBingo, QuintupleBingo, SextupleBingo, SeptupleBingo, Score,
      TripleBingo, BlackoutBingo, ChallengeCompleted, FourCornerBingo, PowerPlayUsed, LevelCompletedSuccess,
      LevelCompletedSuccessNew, LevelCompletedFailure, StarsEarned, StarsEarnedTotal, LevelPassRate,
      ConsecutiveLogins, CollectBonus, ClearBlocker, CollectionItemReceived, DogRescued,
      CollectionItemPurchased, WheelSpin, WheelWinAny, TreatPurchased, FriendProfileView, AdsViewed,
      CollectionItemGifted, FriendInviteSent, FriendScoreBeaten, DiamondsSpent, LoggedIn,
      DailyRewardCollected, ComboBingo, MissedBingos, BadBingos, AvailableBingos, AvailableLines,
      AvailableDaubs, CorrectDaub, JoyWasted, FlipperBallHeat, FlipperBallGold, FlipperBallSpins,
      FlipperBallTreats, Decuple, Undecuple, Duodecuple, FullCard, ConnectFacebook, ConnectZarn,
      RequestCollectionItem, GiftCollectionItem, RequestDiamonds, GiftDiamonds, GetHigherScore,
      ShareDogRescue, GetTopDog);
TEXTS(BnRequirementCondition, LessThan, EqualTo, MoreOrEqual);

}  // namespace bingo
