#include "analytics/BingoAnalyticsManager.h"

#include "app/BingoService.h"
#include "app/Events.h"
#include "app/WorldStateKeys.h"
#include "online/records/BnEvent.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/LumoSocial.h"
#include "player/User.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

std::int64_t Diamonds() {
    return BingoService::Inventory->GetQuantity(BnItemDefId::SOFT_CURRENCY);
}
std::int64_t Treats() {
    return BingoService::Inventory->GetQuantity(BnItemDefId::TREATS);
}
std::int64_t RoomId() {
    return BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
}

AnalyticsParameter HardBalance() {
    return {"currency_hard_balance", Diamonds()};
}
AnalyticsParameter SoftBalance() {
    return {"currency_soft_balance", Treats()};
}
AnalyticsParameter Progress() {
    return {"user_progress", BingoService::User->GetProgress()};
}
AnalyticsParameter PurchasePopup() {
    return {"popup", BingoService::WorldState->GetEntry(WorldStateKeys::PURCHASE_POPUP, "Unknown")};
}

std::string GetSocialNetwork() {
    constexpr std::pair<WrapperType, const char*> Networks[] = {{WrapperType::Facebook, "Facebook"},
                                                                {WrapperType::GooglePlay, "Google Play"},
                                                                {WrapperType::GameCenter, "Game Center"},
                                                                {WrapperType::QuillmereSocial, "Email"}};
    std::string names;
    for (const auto& [type, name] : Networks)
        if (BingoService::LumoSocial->IsLoggedIn(type))
            names.append(names.empty() ? "" : ",").append(name);
    return names;
}

}  // namespace

BingoAnalyticsManager::BingoAnalyticsManager(const IConfigProvider& config, const Clock& clock)
    : _config(config), _clock(clock), _loadingSince(clock.RealTime()) {}

void BingoAnalyticsManager::TrackEvent(const std::string& eventName, const AnalyticsParameters& parameters) {
    TrackEvent(eventName, 0, "", parameters);
}

// --- Events that it listens to ---

void BingoAnalyticsManager::Init() {
    if (std::exchange(_isInitialized, true))
        return;
    EventBus& bus = *BingoService::EventBus;
    _listening.To(bus.Of<bingo::OnGameplayBegin>(), {this, &BingoAnalyticsManager::HandleOnGameplayBegin});
    _listening.To(bus.Of<OnBingoCalled>(), {this, &BingoAnalyticsManager::HandleOnBingoCalled});
    _listening.To(bus.Of<OnPowerPlayActivated>(), {this, &BingoAnalyticsManager::HandleOnPowerPlayActivated});
    _listening.To(bus.Of<OnBalanceChanged>(), {this, &BingoAnalyticsManager::HandleOnBalanceChanged});
    _listening.To(BingoService::Screen->OnScreenPushed, {this, &BingoAnalyticsManager::HandleOnScreenPushed});
}

void BingoAnalyticsManager::Deinit() {
    _listening.End();
    _isInitialized = false;
}

void BingoAnalyticsManager::HandleOnGameplayBegin(const bingo::OnGameplayBegin&) {
    OnGameplayBegin();
}

void BingoAnalyticsManager::HandleOnBingoCalled(const OnBingoCalled&) {
    FunnelOfFirstRoom("bingo");  // also for an opponent's bingo
}

void BingoAnalyticsManager::HandleOnPowerPlayActivated(const OnPowerPlayActivated& event) {
    PowerPlayUsed(event.CharacterId);
}

void BingoAnalyticsManager::HandleOnBalanceChanged(const OnBalanceChanged& event) {
    OnCurrencyChanged(event.Type);
}

void BingoAnalyticsManager::HandleOnScreenPushed(const UIScreen& screen) {
    Popup(screen.Object().Name);
}

// --- Start and login ---

void BingoAnalyticsManager::Funnel(const std::string& step, const AnalyticsParameters& parameters) {
    TrackEvent("funnel_" + step, parameters);
}

void BingoAnalyticsManager::FunnelOfFirstRoom(const std::string& step,
                                              const AnalyticsParameters& parameters) {
    if (RoomId() == 1)
        Funnel(step, parameters);
}

void BingoAnalyticsManager::PlayButtonShown() {
    if (!_loadingSeconds)
        _loadingSeconds = _clock.RealTime() - _loadingSince;
    TrackEvent("flow_play_button_show", {{"elapsed", *_loadingSeconds}});
}

void BingoAnalyticsManager::PlayPressed() {
    TrackEvent("flow_play_button_press");
}

void BingoAnalyticsManager::SetUserId(const Text& userId) {
    if (TrySetUserId(userId) || !_userId.IsAbsent())
        AnalyticsProvider::SetUserId(_userId);
}

bool BingoAnalyticsManager::TrySetUserId(const Text& userId) {
    const Text before = std::exchange(_userId, userId == "0" ? Text() : userId);
    return before != _userId;
}

void BingoAnalyticsManager::SessionStart(const User& user, int friendCount) {
    SetUser(user, friendCount);
    _diamonds = Diamonds();
    _treats = Treats();
}

void BingoAnalyticsManager::SetUser(const User& user, int friendCount) {
    if (TrySetUserId(std::to_string(user.GetZeltaUserId())))
        AnalyticsProvider::SetUserId(_userId);

    const CollectionItems& characters = *BingoService::CollectionItems;
    SetUserAttributes(
        {{"user_id", _userId.IsAbsent() ? AnalyticsValue() : std::string(_userId)},
         {"user_progress", user.GetProgress()},
         {"social_connection", GetSocialNetwork()},
         {"social_friend_count", friendCount},
         {"character_rescue_count", characters.GetCharacterCountByCharacterState(CharacterState::Rescued)},
         {"character_unlock_count", characters.GetCharacterCountByCharacterState(CharacterState::Found)},
         {"match_played_count", user.GetGamesPlayedCount()},
         {"store", _config.Query("client.ClientType", "Unknown")},
         HardBalance(),
         SoftBalance(),
         {"currency_spin_balance", BingoService::Inventory->GetQuantity(BnItemDefId::SPIN)}});
}

void BingoAnalyticsManager::TransitionToCampaignMapComplete() {
    TrackEvent("flow_map_show");
}

void BingoAnalyticsManager::Popup(const std::string& popupName) {
    TrackEvent("popup", {{"name", popupName}});
}

// --- Diamonds and treats ---

void BingoAnalyticsManager::OnCurrencyChanged(std::string_view type, std::int64_t cost) {
    // The response to a spin changes the balance by cost and prize at once, but they are reported separately.
    const bool isSpin = type == CurrencyChange::SPIN_WHEEL;
    const std::int64_t diamondChange = isSpin ? cost : Diamonds() - _diamonds;
    const std::int64_t treatChange = isSpin ? 0 : Treats() - _treats;
    _diamonds += diamondChange;
    _treats += treatChange;
    _isSpinPurchased |= isSpin;
    if (diamondChange == 0 && treatChange == 0)
        return;

    if (type == CurrencyChange::CHALLENGE_REWARD)
        DailyChallengeRewardClaimed(diamondChange);
    TrackEvent("currency", {{"type", std::string(type)},
                            {"currency_hard_balance", _diamonds},
                            {"currency_soft_balance", _treats},
                            {"currency_hard_change", diamondChange},
                            {"currency_soft_change", treatChange}});
}

void BingoAnalyticsManager::AnalyticsPurchaseSuccess(const BnBonusBingoDto* bonusBingo, bool isEventMatch) {
    if (bonusBingo)
        OnCurrencyChanged(isEventMatch ? CurrencyChange::EVENT_BONUS_BINGO_PURCHASE
                                       : CurrencyChange::BONUS_BINGO_PURCHASE);
}

void BingoAnalyticsManager::OnRewardLink(std::string_view provider) {
    if (provider == "Email")
        OnCurrencyChanged(CurrencyChange::DORVA_CONNECT_REWARD);
    else if (provider == "Facebook")
        OnCurrencyChanged(CurrencyChange::FB_CONNECT_REWARD);
}

// --- The match ---

void BingoAnalyticsManager::OnGameplayBegin() {
    FunnelOfFirstRoom("load_complete");
}

void BingoAnalyticsManager::OnGameplayBonusDaubBegin() {
    FunnelOfFirstRoom("bonus_daub");
}

void BingoAnalyticsManager::OnStoryControllerPlayAnim(const std::string& clipName) {
    FunnelOfFirstRoom("story", {{"clip", clipName}});
}

void BingoAnalyticsManager::OnPostGameScreenShown() {
    FunnelOfFirstRoom("post_game_shown");
}

void BingoAnalyticsManager::OnPopupCharacterFoundShown() {
    FunnelOfFirstRoom("found_shown");
}

void BingoAnalyticsManager::PowerPlayUsed(std::int64_t characterId) {
    TrackEvent("power_play_used", {{"powerplay", characterId}, {"level", RoomId()}});
}

void BingoAnalyticsManager::LevelPlayed(const BnMatchReportResponse* response) {
    if (response && response->Report)
        TrackEvent("level_completed", {{"match_level", response->RoomId},
                                       {"match_outcome", response->Report->Outcome},
                                       {"match_replay", response->Report->StarStart > 0},
                                       {"match_score", response->Report->Score}});
}

void BingoAnalyticsManager::TutorialComplete(const BnTutorialDto& tutorial) {
    TrackEvent("tutorial", {{"behaviour_id", tutorial.behaviourId}});
    FunnelOfFirstRoom("tutorial_" + std::to_string(tutorial.id));
}

// --- Characters ---

void BingoAnalyticsManager::CharacterUnlocked(std::int64_t characterId) {
    TrackEvent("character_unlocked", {{"character_id", characterId}, HardBalance(), SoftBalance()});
}

void BingoAnalyticsManager::CharacterRescued(std::int64_t characterId) {
    TrackEvent("character_rescued", {{"character_id", characterId}, HardBalance(), SoftBalance()});
}

void BingoAnalyticsManager::WheelSpun(std::int64_t rewardItemDefId, std::int64_t characterId) {
    TrackEvent("wheel_spin", {{"wheel_reward", rewardItemDefId},
                              {"wheel_character", characterId},
                              Progress(),
                              {"is_free", !std::exchange(_isSpinPurchased, false)},
                              HardBalance(),
                              SoftBalance()});
}

// --- The store ---

void BingoAnalyticsManager::HandlePurchase(const AnalyticsPurchase& purchase) {
    if (!purchase.IsSuccess)
        return;
    if (purchase.ItemSku.starts_with(BnPurchaseSkuBundle::ItemTx))
        return SoftCurrencyPurchase(purchase.ItemSku, purchase.ItemTxId);

    const std::optional<std::string> bundle = _config.TryQuery("bundle");
    if (bundle && !purchase.Sku.empty() && purchase.Sku.starts_with(*bundle))
        TrackEvent("purchase_real", purchase.PriceInUsd, purchase.Sku,
                   {{"sku", purchase.Sku},
                    Progress(),
                    PurchasePopup(),
                    HardBalance(),
                    SoftBalance(),
                    {"is_special_offer", purchase.IsSpecialOffer}});
}

void BingoAnalyticsManager::SoftCurrencyPurchase(const std::string& sku, std::int64_t itemTxId) {
    const auto earned = BingoService::InventoryTools->GetEarnedItemTxParamByTxId(itemTxId);
    const auto used = BingoService::InventoryTools->GetUsedItemTxParamByTxId(itemTxId);
    TrackEvent("purchase_soft", {{"sku", sku},
                                 Progress(),
                                 PurchasePopup(),
                                 {"purchase_quantity", earned ? earned->outChangeQuantity : 0},
                                 {"spent_quantity", used ? used->inMinQuantity : 0},
                                 HardBalance(),
                                 SoftBalance()});
}

void BingoAnalyticsManager::SpecialOfferShown(const std::string& sku, double localPrice) {
    TrackEvent("special_offer_shown", {{"price_local", localPrice}, {"sku", sku}});
}

void BingoAnalyticsManager::AdWatched(const std::string& info) {
    TrackEvent("ad_watch", {{"info", info}});
}

// --- The daily challenge ---

void BingoAnalyticsManager::DailyChallengeCompleted() {
    TrackEvent("daily_challenge_completed");
}

void BingoAnalyticsManager::DailyChallengeRewardClaimed(std::int64_t reward) {
    TrackEvent("daily_challenge_reward_claimed", {{"reward", reward}});
}

// --- Friends ---

void BingoAnalyticsManager::GiftSent(std::int64_t recipientId, bool isRequest, std::int64_t itemDefId,
                                     int quantity) {
    TrackEvent("gift_sent", quantity, "",
               {{"is_request", isRequest}, {"recipient_id", recipientId}, {"item", itemDefId}});
}

void BingoAnalyticsManager::GiftCollected(std::int64_t senderId, std::int64_t itemDefId, int quantity) {
    TrackEvent("gift_collected", quantity, "",
               {{"is_request", false}, {"sender_id", senderId}, {"item", itemDefId}});
}

void BingoAnalyticsManager::GiftCollectInviteReward(int diamondChange) {
    TrackEvent(
        "currency", diamondChange, "GIFT_COLLECT_INVITE_SENT",
        {{"currency_hard_balance", Diamonds() + diamondChange}, {"currency_hard_change", diamondChange}});
}

void BingoAnalyticsManager::GiftRequested(std::int64_t recipientId, std::int64_t itemDefId, int quantity) {
    TrackEvent("gift_requested", quantity, "", {{"recipient_id", recipientId}, {"item", itemDefId}});
}

void BingoAnalyticsManager::SocialInviteSent(std::int64_t recipientId) {
    TrackEvent("invite_sent", {{"recipient_id", recipientId}});
}

void BingoAnalyticsManager::SocialInviteAccepted() {
    TrackEvent("invite_accepted");
}

void BingoAnalyticsManager::SocialSharedToWall() {
    TrackEvent("social", {{"action", "Shared to Facebook Wall"}, {"network", "Facebook"}});
}

// --- Timed events ---

void BingoAnalyticsManager::GameEventJoined(const BnEventDto& event, const std::string& joinedFrom) {
    if (!event.EventProperties)
        return;
    const BnEventPropertiesDto& properties = *event.EventProperties;
    const bool isPaid = event.EventInstance && properties.FreeEntryCount < event.EventInstance->EntryCount;
    const BnItemQuantityDto* const cost =
        FindBy(properties.EntryCosts, &BnItemQuantityDto::ItemDefId, BnItemDefId::SOFT_CURRENCY);

    OnCurrencyChanged(CurrencyChange::EVENT_ENTRY);
    TrackEvent("events_joined", cost ? double(cost->Quantity) : 0, "event_entry_cost",
               {{"event_id", event.EventId},
                {"event_type", properties.TypeKey},
                {"entry_cost_type", isPaid ? "CurrencyCost" : "FreeEntry"},
                {"joined_from", joinedFrom}});
}

void BingoAnalyticsManager::GameEventLevelPlayed(const BnEventDto& event, int cardCount, int scoreTotal,
                                                 const BnEventMatchReportResponse* response) {
    if (response && response->Report && event.EventProperties && event.EventInstance)
        TrackEvent("events_level", {{"match_level", response->RoomIndex + 1},
                                    {"match_pass", response->Report->Outcome == MatchOutcome::Win},
                                    {"match_cards", cardCount},
                                    {"match_replay", response->Report->StarStart > 0},
                                    {"match_score_total", scoreTotal},
                                    {"event_id", event.EventId},
                                    {"event_type", event.EventProperties->TypeKey}});
}

void BingoAnalyticsManager::GameEventComplete(std::int64_t eventId, const std::string& eventType,
                                              int leaderboardSize) {
    TrackEvent("events_complete",
               {{"event_id", eventId}, {"event_type", eventType}, {"leaderboard_size", leaderboardSize}});
}

void BingoAnalyticsManager::GameEventRewardsClaimed(std::int64_t eventId, const std::string& eventType,
                                                    const std::string& rewardType) {
    TrackEvent("events_rewarded",
               {{"event_id", eventId}, {"event_type", eventType}, {"reward_type", rewardType}});
}

}  // namespace bingo
