#include "rewards/streak/DailyRewardsController.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/Calendar.h"
#include "player/InventoryTools.h"
#include "rewards/RewardCalls.h"
#include "rewards/streak/PopupDailyRewards.h"
#include "rewards/streak/StreakPrompts.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/PopupBlocker.h"

namespace bingo {
namespace {

using enum DailyRewardResult;

// Returns the key of the account's preference for a payment that no calendar has shown yet: the game may end
// before the map appears.
std::string UnseenKey(const DrUserStateDto& state) {
    return fmt::format("dailyRewards.unseen.{}", state.user_id);
}

int CountFriends() {
    return BingoService::SocialUser->GetPersistentVerifiedUserCount();
}

Value ParseSequenceRewardMeta(const DrSequenceDto& day) {
    try {
        return day.meta.empty() ? Value() : FromJson<Value>(day.meta);
    } catch (const std::exception& error) {
        LogWarning("The meta of day " + std::to_string(day.streakSequence) + " is left out: " + error.what());
        return {};
    }
}

}  // namespace

StartDailyRewardRequest DailyRewardsController::CreateStartRequest() const {
    return Client.BuildStartRequestDto(CountFriends(), PolicyName);
}

void DailyRewardsController::Init(const StartDailyRewardResponse* start) {
    DailyRewardResult result = Failed_StartSystem;
    try {
        if (start) {
            Client.Start(*start);
            result = start->result;
        }
    } catch (const std::runtime_error& error) {  // the game works without the calendar
        LogError(error.what());
    }

    _rewardMetaBySequence.clear();
    for (const auto& [number, day] : Client.Cache().sequenceByLength)
        _rewardMetaBySequence[number] = ParseSequenceRewardMeta(day);
    _isDue = result != Failed_StartSystem;
    _hasWatchedAdvert = false;
    SetResult(result);
    _startedOn = _triedOn = GetToday();
}

// --- What today brings ---

void DailyRewardsController::SetResult(DailyRewardResult result) {
    if (const auto& state = Client.Cache().UserState; state && result == Success)
        BingoService::Preferences->Set(UnseenKey(*state), DateToText(state->collectionTimeUTC));
    else if (state && result == Failed_AlreadyClaimed &&
             BingoService::Preferences->Get<Text>(UnseenKey(*state)) == DateToText(state->collectionTimeUTC))
        result = Success;  // paid by an earlier start, but not shown yet
    StartResult = result;
    FriendCount = CountFriends();
    CurrentDayRewards.clear();
    CurrentSocialRewards.clear();
    const DrSequenceDto* const today = GetCurrentSequence();
    if (!today)
        return;

    const InventoryTools& tools = *BingoService::InventoryTools;
    CurrentDayRewards = tools.GetListOfEarnedTxParamsByTxId(today->reward_itemTx_id.value_or(0));
    if (const int tier = GetCurrentFriendBonusTier(FriendCount); tier >= 1)  // the first tier never pays
        CurrentSocialRewards =
            tools.GetListOfEarnedTxParamsByTxId(Client.Cache().friendBonuses[tier].itemTx_id);
}

const DrSequenceDto* DailyRewardsController::GetCurrentSequence() const {
    const DailyRewardCache& cache = Client.Cache();
    if (!cache.UserState)
        return nullptr;
    const auto day = cache.sequenceByLength.find(cache.UserState->loginSequence);
    return day != cache.sequenceByLength.end() ? &day->second : nullptr;
}

Value DailyRewardsController::GetSequenceRewardMeta(std::int32_t streakSequence) const {
    const auto meta = _rewardMetaBySequence.find(streakSequence);
    return meta != _rewardMetaBySequence.end() ? meta->second : Value();
}

int DailyRewardsController::GetCurrentFriendBonusTier(int friendCount) const {
    const std::vector<DrFriendBonusDto>& tiers = Client.Cache().friendBonuses;
    for (int tier = 0; tier < std::ssize(tiers); ++tier)
        if (tiers[tier].minFriends <= friendCount && friendCount <= tiers[tier].maxFriends)
            return tier;
    return -1;
}

int DailyRewardsController::GetFriendBonusItemQuantity(int bonusTier) const {
    const std::vector<DrFriendBonusDto>& tiers = Client.Cache().friendBonuses;
    if (bonusTier < 0 || bonusTier >= std::ssize(tiers))
        return 0;
    const auto line = BingoService::InventoryTools->GetEarnedItemTxParamByTxId(tiers[bonusTier].itemTx_id);
    return line ? line->outChangeQuantity : 0;
}

// --- On the map ---

Date DailyRewardsController::GetToday() const {
    return StartResult == Failed_StartSystem ? FirstDate
                                             : StartOfDay(BingoService::Application->Time.ServerNow());
}

Routine<> DailyRewardsController::StartDailyRewardsFlow() {
    if (!_isDue && !RequiresRestart())
        co_return;
    if (!co_await BingoFlowTools::WaitForBareMap())  // the player may have opened a popup meanwhile
        co_return;

    while (!RequiresRestart() || co_await DoRestartFlow()) {
        const bool isOnMap = co_await BingoFlowTools::WaitForBareMap();  // the restart has taken time
        if (!isOnMap || !std::exchange(_isDue, false))
            co_return;
        if (StartResult == Failed_BrokenStreak && BingoService::Fyber->IsAvailable() &&
            BingoService::Config->QueryAsJson("EnableAutoDontRepairStreak", 0) < 1)
            co_await DoAdWatchRepairStreak();
        co_await ShowCalendar();
        if (!RequiresRestart())  // it does if the day has ended while the calendar was open
            co_return;
    }
}

Routine<> DailyRewardsController::ShowCalendar() {
    if (const auto& state = Client.Cache().UserState)
        BingoService::Preferences->Unset(UnseenKey(*state));
    co_await BingoFlowTools::WaitForPopup(&BingoPopup::Show<PopupDailyRewards>(&PopupDailyRewards::Setup));
}

template <class Response>
Routine<DailyRewardsController::Settlement> DailyRewardsController::SettleBreak(
    ServiceRequest<Response> request, bool awaitsReport) {
    const InteractionBlock block;
    const std::optional<Response> response = co_await AwaitResponse(std::move(request));
    // The services refuse an advert until they know that it was watched. That report may still be on its way,
    // from the stand-in through this game, or from a real network.
    RequestFactory& calls = BingoService::Online->Factory;
    const bool isUndecided = !response || !calls.FindBlocking(AdvertViewRequest::Route::Path).empty() ||
                             (awaitsReport && response->result == Failed_RepairStreakWithAd_InvalidToken);
    const bool isSettled = response && response->currentUserState &&
                           (response->result == Success || response->result == Success_StreakNotBroken);
    if (!isSettled || response->result != Success)  // a request whose response was lost may have paid
        co_await BingoService::Online->SyncUserState();
    if (isSettled) {
        SetResult(response->result);
        co_return Settlement::Settled;
    }
    if (isUndecided)
        calls.RetryOverdueNow();
    co_return isUndecided ? Settlement::Undecided : Settlement::Refused;
}

// Without a response the streak isn't given up: the next arrival on the map goes on from here, and an advert
// that was watched still counts.
Routine<> DailyRewardsController::DoAdWatchRepairStreak() {
    const bool isFromEarlier = _hasWatchedAdvert;
    _hasWatchedAdvert = _hasWatchedAdvert || co_await OfferAdvert<PopupDailyRewardsRepairStreak>();
    // Without a fresh nonce, even a watched advert would be refused.
    const bool canClaim = isFromEarlier || BingoService::Online->Client.IapClient->HasFreshNonce();
    Settlement outcome = _hasWatchedAdvert && !canClaim ? Settlement::Undecided : Settlement::Refused;
    for (int tries = 0; _hasWatchedAdvert && canClaim && tries < 2 && outcome != Settlement::Settled;
         ++tries) {
        if (tries > 0) {
            if (BingoService::Online->Factory.HasJustTimedOut())  // not even the sync got through
                break;
            const BingoPopup::WaitingPopup waiting;
            co_await WaitForReport();
        }
        outcome = co_await SettleBreak(Client.RepairStreakByWatchAd(AdPurchaseProvider, "", FriendCount),
                                       /*awaitsReport=*/!isFromEarlier);
    }
    if (outcome == Settlement::Settled) {
        BingoService::Analytics->OnCurrencyChanged(CurrencyChange::AD_WATCH_DAILY_REWARD_STREAK);
        BingoService::Analytics->AdWatched("Daily Reward Streak");
        if (StartResult == Success_StreakNotBroken)
            co_await RedeemUnusedAdvert();
    } else if (outcome == Settlement::Refused && isFromEarlier) {  // the advert has been used up elsewhere
        _hasWatchedAdvert = false;
        co_return co_await DoAdWatchRepairStreak();  // offers another advert
    } else if (outcome == Settlement::Refused) {
        outcome = co_await SettleBreak(Client.DontRepairStreak(FriendCount));
    }
    _isDue = outcome == Settlement::Undecided;
    _hasWatchedAdvert = _hasWatchedAdvert && _isDue;
    if (outcome != Settlement::Settled)
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowMessage("Warning_DR_RepairFail"));
}

// If this fails, the next arrival on the map retries.
Routine<bool> DailyRewardsController::DoRestartFlow() {
    // The map stays usable while earlier requests are pending: after a night, the line may be dead at first.
    while (BingoService::Online->Factory.IsBusy())
        co_await NextStep();
    if (!co_await BingoFlowTools::WaitForBareMap())
        co_return false;
    if (!RequiresRestart())  // another flow was waiting too, as after a short visit to an event
        co_return true;

    FriendCount = CountFriends();
    _triedOn = GetToday();
    BingoPopup::WaitingPopup waiting;
    const auto response = co_await AwaitResponse(Client.Start(FriendCount, PolicyName));
    co_await BingoFlowTools::Wait(1);
    waiting.Close();
    if (!response || !Client.Cache().Policy) {
        co_await BingoService::Online->SyncUserState();
        co_return false;
    }
    SetResult(response->result);
    _startedOn = _triedOn;
    _isDue = response->result != Failed_StartSystem;
    _hasWatchedAdvert = false;
    co_return true;
}

}  // namespace bingo
