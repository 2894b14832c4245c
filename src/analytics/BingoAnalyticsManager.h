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

// The reasons for a change of diamonds or treats.
TEXTS(CurrencyChange, LEVEL_STARTED, BONUS_BINGO_PURCHASE, EVENT_BONUS_BINGO_PURCHASE, CHALLENGE_REWARD,
      DIAMOND_PURCHASE, TREAT_PURCHASE, SOCIAL_INVITE_ALL_REWARD, DAILY_REWARD, EVENT_LEVEL_REWARD,
      EVENT_TIMED_BONUS_REWARD, EVENT_RANKED_REWARD, EVENT_COMPLETE_REWARD, REDEEM_CODE, SPIN_WHEEL,
      SPIN_WHEEL_REWARD, AD_WATCH_DAILY_REWARD_STREAK, AD_WATCH_STORE, AD_WATCH, DOG_RESCUE,
      COLLECTION_ITEM_PURCHASE, GIFT_COLLECT_DIAMOND, GIFT_COLLECT_TREAT, EVENT_ENTRY, DORVA_CONNECT_REWARD,
      FB_CONNECT_REWARD);

// A finished transaction of the store.
struct AnalyticsPurchase {
    bool IsSuccess = false;
    std::string Sku;
    float Price = 0;       // in the player's currency
    std::string Currency;  // "USD"
    double PriceInUsd = 0;
    bool IsSpecialOffer = false;  // bought from a special offer
    std::string ItemSku;          // ItemSku and ItemTxId are set only for an item of the catalog
    std::int64_t ItemTxId = 0;
};

// Turns what happens in the game into events for its sinks. It has a function for nearly every event:
//
//     BingoService::Analytics->CharacterRescued(characterId);
//
// Events aren't kept: without a sink they are lost. If the player is a child, there is no sink.
class BingoAnalyticsManager : public AnalyticsProvider {
  public:
    BingoAnalyticsManager(const IConfigProvider& config, const Clock& clock);

    // Between Init and Deinit, also reports pushed screens and some events of the bus by itself.
    void Init();
    void Deinit();
    bool IsInitialized() const { return _isInitialized; }

    using AnalyticsProvider::TrackEvent;
    void TrackEvent(const std::string& eventName, const AnalyticsParameters& parameters = {});

    // Start and login
    void Funnel(const std::string& step, const AnalyticsParameters& parameters = {});
    void PlayButtonShown();
    void PlayPressed();
    void SetUserId(const Text& userId) override;  // "0" means no user
    void SessionStart(const User& user, int friendCount);
    void TransitionToCampaignMapComplete();
    void Popup(const std::string& popupName);

    // Reports how the diamonds and treats have changed since the last call or SessionStart. SPIN_WHEEL
    // reports only the cost, which is negative; other types ignore it.
    void OnCurrencyChanged(std::string_view type, std::int64_t cost = 0);
    void AnalyticsPurchaseSuccess(const BnBonusBingoDto* bonusBingo, bool isEventMatch);
    void OnRewardLink(std::string_view provider);  // "Email" or "Facebook"

    // The match. The first five are steps of a new player's start, the funnel: they report nothing unless
    // ROOM_ID is 1.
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
    void SpecialOfferShown(const std::string& sku, double localPrice);  // of the offer's first item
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

    // Timed events. The eventType is the TypeKey of their properties.
    void GameEventJoined(const BnEventDto& event, const std::string& joinedFrom);
    void GameEventLevelPlayed(const BnEventDto& event, int cardCount, int scoreTotal,
                              const BnEventMatchReportResponse* response);
    void GameEventComplete(std::int64_t eventId, const std::string& eventType, int leaderboardSize);
    void GameEventRewardsClaimed(std::int64_t eventId, const std::string& eventType,
                                 const std::string& rewardType);

  private:
    void FunnelOfFirstRoom(const std::string& step, const AnalyticsParameters& parameters = {});
    void SetUser(const User& user, int friendCount);
    bool TrySetUserId(const Text& userId);  // returns whether it has changed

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
    std::int64_t _diamonds = 0;  // as last reported
    std::int64_t _treats = 0;
    bool _isSpinPurchased = false;
    bool _isInitialized = false;
    Listening _listening;
};

}  // namespace bingo
