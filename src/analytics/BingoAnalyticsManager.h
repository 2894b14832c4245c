#pragma once
#include "analytics/AnalyticsProvider.h"
#include "foundation/Listening.h"
#include "online/records/TextConstants.h"

namespace bingo {

class Clock;
class IConfigProvider;
class UIScreen;
class User;
struct BnBonusBingoDto;
struct BnEventDto;
struct BnEventMatchReportResponse;
struct BnMatchReportResponse;
struct BnTutorialDto;
struct OnBalanceChanged;
struct OnBingoCalled;
struct OnGameplayBegin;
struct OnPowerPlayActivated;

// Why diamonds or treats came or went.
TEXTS(CurrencyChange, LEVEL_STARTED, BONUS_BINGO_PURCHASE, EVENT_BONUS_BINGO_PURCHASE, CHALLENGE_REWARD,
      DIAMOND_PURCHASE, TREAT_PURCHASE, SOCIAL_INVITE_ALL_REWARD, DAILY_REWARD, EVENT_LEVEL_REWARD,
      EVENT_TIMED_BONUS_REWARD, EVENT_RANKED_REWARD, EVENT_COMPLETE_REWARD, REDEEM_CODE, SPIN_WHEEL,
      SPIN_WHEEL_REWARD, AD_WATCH_DAILY_REWARD_STREAK, AD_WATCH_STORE, AD_WATCH, DOG_RESCUE,
      COLLECTION_ITEM_PURCHASE, GIFT_COLLECT_DIAMOND, GIFT_COLLECT_TREAT, EVENT_ENTRY, DORVA_CONNECT_REWARD,
      FB_CONNECT_REWARD);

// What the store tells of a transaction that is over.
struct AnalyticsPurchase {
    bool IsSuccess = false;
    std::string Sku;
    float Price = 0;       // in the player's currency
    std::string Currency;  // "USD"
    double PriceInUsd = 0;
    bool IsSpecialOffer = false;  // an offer has a purchase of that sku pending
    std::string ItemSku;          // these two are those of its item in the catalog, if it has one
    std::int64_t ItemTxId = 0;
};

// Turns what happens in the game into events, and hands them to its sinks. This is the whole vocabulary:
//
//     BingoService::Analytics->CharacterRescued(characterId);
//
// Nothing is kept for later: what happens while there is no sink, nobody hears of. A child's game has none.
class BingoAnalyticsManager : public AnalyticsProvider {
  public:
    BingoAnalyticsManager(const IConfigProvider& config, const Clock& clock);

    // In between it hears by itself of pushed screens, of the match, and of OnBalanceChanged.
    void Init();
    void Deinit();
    bool IsInitialized() const { return _isInitialized; }

    using AnalyticsProvider::TrackEvent;
    void TrackEvent(const std::string& eventName, const AnalyticsParameters& parameters = {});

    // Start and login
    void Funnel(const std::string& step, const AnalyticsParameters& parameters = {});
    void PlayButtonShown();
    void PlayPressed();
    void SetUserId(const Text& userId) override;  // "0" is nobody
    void SessionStart(const User& user, int friendCount);
    void TransitionToCampaignMapComplete();
    void Popup(const std::string& popupName);

    // Tells how the balances differ from those of the last call. Only SPIN_WHEEL has a cost, which is
    // negative.
    void OnCurrencyChanged(std::string_view type, std::int64_t cost = 0);
    void AnalyticsPurchaseSuccess(const BnBonusBingoDto* bonusBingo, bool isEventMatch);
    void OnRewardLink(std::string_view provider);  // "Email" or "Facebook"

    // The match. The first five are steps of the funnel, in room 1 only.
    void OnGameplayBegin();
    void OnGameplayBonusDaubBegin();
    void OnStoryControllerPlayAnim(const std::string& clipName);
    void OnPostGameScreenShown();
    void OnPopupCharacterFoundShown();
    void PowerPlayUsed(std::int64_t characterId);
    void LevelPlayed(const BnMatchReportResponse* response);
    void TutorialComplete(const BnTutorialDto& tutorial);

    // Characters
    void CharacterUnlocked(std::int64_t characterId);
    void CharacterRescued(std::int64_t characterId);
    void WheelSpun(std::int64_t rewardItemDefId, std::int64_t characterId);

    // The store
    void HandlePurchase(const AnalyticsPurchase& purchase);
    void SoftCurrencyPurchase(const std::string& sku, std::int64_t itemTxId);
    void SpecialOfferShown(const std::string& sku, double localPrice);  // of its first item
    void AdWatched(const std::string& info);  // "Store", "Daily Reward Streak" or "Collect Bonus"

    // The daily challenge
    void DailyChallengeCompleted();
    void DailyChallengeRewardClaimed(std::int64_t reward);

    // Friends
    void GiftSent(std::int64_t recipientId, bool isRequest, std::int64_t itemDefId, int quantity);
    void GiftCollected(std::int64_t senderId, std::int64_t itemDefId, int quantity);
    void GiftCollectInviteReward(int diamondChange);
    void GiftRequested(std::int64_t recipientId, std::int64_t itemDefId, int quantity);
    void SocialInviteSent(std::int64_t recipientId);
    void SocialInviteAccepted();
    void SocialSharedToWall();

    // Timed events. The type is the TypeKey of their properties.
    void GameEventJoined(const BnEventDto& event, const std::string& joinedFrom);
    void GameEventLevelPlayed(const BnEventDto& event, int cardCount, int scoreTotal,
                              const BnEventMatchReportResponse* response);
    void GameEventComplete(std::int64_t eventId, const std::string& eventType, int leaderboardSize);
    void GameEventRewardsClaimed(std::int64_t eventId, const std::string& eventType,
                                 const std::string& rewardType);

  private:
    void FunnelOfFirstRoom(const std::string& step, const AnalyticsParameters& parameters = {});
    void SetUser(const User& user, int friendCount);
    bool TrySetUserId(const Text& userId);  // whether that is news

    void HandleOnGameplayBegin(const bingo::OnGameplayBegin&);
    void HandleOnBingoCalled(const OnBingoCalled&);
    void HandleOnPowerPlayActivated(const OnPowerPlayActivated& event);
    void HandleOnBalanceChanged(const OnBalanceChanged& event);
    void HandleOnScreenPushed(const UIScreen& screen);

    const IConfigProvider& _config;
    const Clock& _clock;
    double _loadingSince;
    std::optional<double> _loadingSeconds;
    Text _userId;
    std::int64_t _diamonds = 0;  // as last told
    std::int64_t _treats = 0;
    bool _isSpinPurchased = false;
    bool _isInitialized = false;
    Listening _listening;
};

}  // namespace bingo
