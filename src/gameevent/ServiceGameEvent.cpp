#include "gameevent/ServiceGameEvent.h"

#include <fmt/format.h>

#include <algorithm>

#include "analytics/BingoAnalyticsManager.h"
#include "app/BingoService.h"
#include "app/CallEvents.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/Guard.h"
#include "gameevent/GameEventHelper.h"
#include "online/clients/BnEventClient.h"
#include "player/BingoOnlineManager.h"
#include "player/User.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {
namespace {

using Cache = std::vector<std::shared_ptr<BnEventDto>>;

constexpr auto LastPlayedKey = "eventLastPlayedId";
constexpr double ExpiryCheckSeconds = 1;

std::shared_ptr<BnEventDto> Find(const Cache& cache, std::int64_t eventId) {
    const auto found = std::ranges::find(cache, eventId, &BnEventDto::EventId);
    return found != cache.end() ? *found : nullptr;
}

// Replaces the event with the same id, or appends a new one.
void Put(Cache& cache, const std::shared_ptr<BnEventDto>& event) {
    const auto found = std::ranges::find(cache, event->EventId, &BnEventDto::EventId);
    (found != cache.end() ? *found : cache.emplace_back()) = event;
}

// Returns the item that the popup of a bonus shows, or nullptr.
ItemDelta* FindItem(ItemTxResponse::TxOutputDto* bonus) {
    const bool hasItem =
        bonus && !bonus->txInstanceOutputs.empty() && !bonus->txInstanceOutputs.front().itemDeltas.empty();
    return hasItem ? &bonus->txInstanceOutputs.front().itemDeltas.front() : nullptr;
}

// Adds the rewards that an earlier response has paid.
void AddRewards(BnEventDto& event, const BnEventDto& earlier) {
    if (!earlier.EventRewards || &event == &earlier)  // the same, if the response had no list
        return;
    const BnEventRewardsDto& before = *earlier.EventRewards;
    BnEventRewardsDto all = event.EventRewards ? *event.EventRewards : BnEventRewardsDto();
    if (!all.ProcessedCompleteRewards)
        all.ProcessedCompleteRewards = before.ProcessedCompleteRewards;
    if (!all.ProcessedRankRewards)
        all.ProcessedRankRewards = before.ProcessedRankRewards;
    if (!all.ProcessedBonusRewards) {
        all.ProcessedBonusRewards = before.ProcessedBonusRewards;
        all.TotalBonusRewardSeconds = before.TotalBonusRewardSeconds;
    } else if (const ItemDelta* const item = FindItem(before.ProcessedBonusRewards.get())) {
        auto bonus = std::make_shared<ItemTxResponse::TxOutputDto>(*all.ProcessedBonusRewards);
        if (ItemDelta* const sum = FindItem(bonus.get()); sum && sum->itemDef_id == item->itemDef_id) {
            sum->quantityDelta += item->quantityDelta;
            all.TotalBonusRewardSeconds += before.TotalBonusRewardSeconds;
            all.ProcessedBonusRewards = std::move(bonus);
        }
    }
    event.EventRewards = std::make_shared<BnEventRewardsDto>(all);
}

void PutUnshown(Cache& unshown, const std::shared_ptr<BnEventDto>& event) {
    if (const auto earlier = Find(unshown, event->EventId))
        AddRewards(*event, *earlier);
    Put(unshown, event);
}

void Replace(Cache& cache, const List<BnEventDto>& events) {
    if (events.IsAbsent())
        return;
    cache.clear();
    for (const BnEventDto& event : events)
        if (event.EventProperties)
            Put(cache, std::make_shared<BnEventDto>(event));
        else
            LogWarning(fmt::format("Event {} has no EventProperties, and is left out", event.EventId));
}

// What is read here of an overdue response, whatever its type.
struct OverdueResponse {
    std::shared_ptr<BnEventSyncResponse> EventSyncResponse;
};

}  // namespace

FIELDS(OverdueResponse, EventSyncResponse)

ServiceGameEvent::ServiceGameEvent(BingoOnlineManager& online, BingoPreferences& preferences)
    : _online(online), _preferences(preferences) {
    _listening.To(BingoService::EventBus->Of<OnOverdueResponse>(),
                  {this, &ServiceGameEvent::HandleOverdueResponse});
}

// --- The events ---

void ServiceGameEvent::Init(const BnEventSyncResponse& response) {
    _team.emplace(*BingoService::Inventory, *BingoService::CollectionItems, _preferences);
    _team->Load();
    _team->Fill();
    _team->Save();

    ForgetOtherAccount();
    _active.clear();
    _expired.clear();
    UpdateAllEventsCache(response);
    _isInitialized = true;
}

void ServiceGameEvent::ForgetOtherAccount() {
    const std::string& userId = _online.Factory.Authenticator->UserId;
    if (std::exchange(_userId, userId) != userId)
        _unshown.clear();
}

void ServiceGameEvent::HandleOverdueResponse(const OnOverdueResponse& response) {
    Guard([&] {
        const auto sync =
            response.Body.empty() ? nullptr : FromJson<OverdueResponse>(response.Body).EventSyncResponse;
        if (!sync)
            return;
        ForgetOtherAccount();
        Cache active, expired;
        Replace(active, sync->ActiveEvents);
        Replace(expired, sync->ExpiredEvents);
        // Don't check HasDisplayedEventRewards: earlier rewards of the same event may have been shown, but
        // those of an overdue response can't have been.
        std::erase_if(active,
                      [](const auto& event) { return !GameEventHelper::HasProcessedEventRewards(*event); });
        for (const Cache& events : {active, expired})
            for (const auto& event : events)
                PutUnshown(_unshown, event);
    });
}

// Keeps events whose rewards weren't shown yet: the server reports each reward only once.
void ServiceGameEvent::KeepUnshown(const Cache& events) {
    for (const auto& event : events)
        if (GameEventHelper::HasProcessedEventRewards(*event) && !HasDisplayedEventRewards(event->EventId))
            PutUnshown(_unshown, event);
}

void ServiceGameEvent::UpdateAllEventsCache(const BnEventSyncResponse& response) {
    KeepUnshown(_active);
    KeepUnshown(_expired);
    Replace(_active, response.ActiveEvents);
    Replace(_expired, response.ExpiredEvents);
    for (const auto& event : std::exchange(_unshown, {})) {
        const auto active = Find(_active, event->EventId),
                   now = active ? active : Find(_expired, event->EventId);
        if (!now)
            _expired.push_back(event);
        else
            AddRewards(*now, *event);
    }
    _rewardsDisplayed.clear();
    UpdateCurrentActiveEvent();
    BingoService::SocialUser->CurrentEventLeaderboardId = 0;  // others may be on the leaderboard now
    BingoService::EventBus->Send(OnGameEventsUpdated());
}

void ServiceGameEvent::Tick(double seconds) {
    if (!_isInitialized)
        return;
    _secondsSinceCheck += seconds;
    if (_secondsSinceCheck < ExpiryCheckSeconds)
        return;
    _secondsSinceCheck = 0;
    ExpireEvents();
}

void ServiceGameEvent::ExpireEvents() {
    const auto moveIfExpired = [this](const std::shared_ptr<BnEventDto>& event) {
        const bool isExpired = GameEventHelper::IsEventExpired(*event);
        if (isExpired)
            Put(_expired, event);
        return isExpired;
    };
    if (std::erase_if(_active, moveIfExpired) == 0)
        return;
    UpdateCurrentActiveEvent();
    BingoService::EventBus->Send(OnGameEventsUpdated());
}

// Picks the last scheduled event, otherwise the first of all.
void ServiceGameEvent::UpdateCurrentActiveEvent() {
    const auto getCurrentId = [this] { return _current ? _current->EventId : 0; };
    const std::int64_t oldId = getCurrentId();
    _current = nullptr;
    for (const GameEventPtr& event : ActiveEvents())
        if (!_current || GameEventHelper::IsScheduledEvent(*event))
            _current = event;
    if (getCurrentId() == oldId)
        return;

    BingoService::EventBus->Send(OnGameEventCurrentActiveChanged());
    EventTeam().Reset();
    EventTeam().Save();
}

GameEventPtr ServiceGameEvent::GetEvent(std::int64_t eventId) const {
    const GameEventPtr active = Find(_active, eventId);
    return active ? active : Find(_expired, eventId);
}

GameEventPtr ServiceGameEvent::LastPlayedEvent() const {
    return GetEvent(FromText<std::int64_t>(_preferences.Get<Text>(LastPlayedKey)).value_or(0));
}

void ServiceGameEvent::ForgetLastPlayed() {
    _preferences.Unset(LastPlayedKey);
}

// Leaves out events for a segment, since no player is in one.
ServiceGameEvent::Events ServiceGameEvent::ActiveEvents() const {
    Events shown;
    std::set<std::string_view> names;
    for (const auto& event : _active)
        if (event->EventProperties->SegmentId.empty() && names.insert(event->EventProperties->Name).second)
            shown.push_back(event);
    return shown;
}

bool ServiceGameEvent::SetupEventCharacterTeam(const BnEventDto& event, std::int64_t roomIndex) {
    const List<BnEventRoomDto>& rooms = event.EventProperties->RoomsInfo;
    if (roomIndex < 0 || roomIndex >= std::ssize(rooms) || !rooms[roomIndex].TeamSetup)
        return false;
    const BnEventTeamSetupDto& setup = *rooms[roomIndex].TeamSetup;
    EventTeam().Setup(setup.RequiredCharacterIds, setup.SlotCount);
    return true;
}

// --- Requests. The client has already applied each response to the inventory. ---

Ticket ServiceGameEvent::SyncEvents() {
    _online.SyncUserState();
    return _online.TicketSet.Execute(_online.Client.BnEventClient->SyncEvents(),
                                     [this](const BnEventSyncResponse& response) {
                                         UpdateAllEventsCache(response);
                                         return true;
                                     });
}

void ServiceGameEvent::JoinEvent(std::int64_t eventId,
                                 std::function<void(const BnEventJoinResponse&)> onSuccess,
                                 std::function<void(ApplicationCode)> onFailure,
                                 std::optional<std::int64_t> entryCount) {
    const auto enter = [this, eventId](const BnEventJoinResponse& response) {
        BingoService::EventBus->Send(OnInventoryUpdated());
        const std::shared_ptr<BnEventDto> event = Find(_active, eventId);
        if (!event || response.JoinResult != BnEventJoinResult::EVENT_JOIN_SUCCESS)
            return;
        event->EventInstance = response.EventInstance;
        BingoService::Analytics->GameEventJoined(*event, "Button");
        BingoService::EventBus->Send(OnGameEventJoined{eventId});
    };
    _online.Client.BnEventClient->JoinEvent(eventId)
        .IfProgressIs(entryCount)
        .WithSuccessHandler(enter)
        .WithSuccessHandler(std::move(onSuccess))
        .WithFailureHandler([onFailure](const RequestInfo& failure) {
            onFailure(failure.Code);
            return false;
        })
        .Execute();
}

Ticket ServiceGameEvent::EventMatchStartNext(std::int64_t eventId, int cardNumber,
                                             const List<std::int64_t>& characterIds,
                                             std::optional<std::int64_t> progress) {
    const auto onResponse = [this](const BnEventMatchStartNextResponse& response) {
        _preferences.Set(LastPlayedKey, std::to_string(response.EventId));
        return response.Result == BnMatchStartResult::SUCCESS;
    };
    return _online.TicketSet.Execute(
        _online.Client.BnEventClient->EventMatchStartNext(eventId, cardNumber, characterIds)
            .IfProgressIs(progress),
        onResponse, IsReportedByCaller);
}

Ticket ServiceGameEvent::EventMatchReport(std::int64_t eventId, std::int64_t score, std::int64_t starStart,
                                          std::int64_t starEarned,
                                          const List<BnReportRequirementDto>& requirements) {
    const auto onResponse = [this, eventId](const BnEventMatchReportResponse& response) {
        if (response.User)
            BingoService::User->SetBnUser(response.User);
        if (const std::shared_ptr<BnEventDto> event = Find(_active, eventId); event && response.EventInstance)
            event->EventInstance = response.EventInstance;
        BingoService::EventBus->Send(OnInventoryUpdated());
        return response.Result == BnMatchReportResult::SUCCESS;
    };
    BnEventClient& client = *_online.Client.BnEventClient;
    const BnEventMatchReportRequest report = client.CreateEventMatchReportRequest(
        eventId, BingoService::User->GetFacebookUserId(), score, starStart, starEarned, requirements);
    return _online.TicketSet.Execute(client.EventMatchReport(report), onResponse, IsReportedByCaller);
}

}  // namespace bingo
