#pragma once
#include <set>

#include "foundation/Listening.h"
#include "online/records/BnEvent.h"
#include "player/CharacterTeam.h"
#include "player/TicketSet.h"

namespace bingo {

class BingoOnlineManager;
struct OnOverdueResponse;

// An event as the service keeps it, always with its EventProperties. Joining updates this object; a sync
// replaces it by a new one.
using GameEventPtr = std::shared_ptr<const BnEventDto>;

// Keeps the timed events that the server has sent, and sends requests for them. It shows nothing. Listen on
// the event bus to OnGameEventsUpdated, OnGameEventCurrentActiveChanged and OnGameEventJoined.
class ServiceGameEvent {
  public:
    using Events = std::vector<GameEventPtr>;

    ServiceGameEvent(BingoOnlineManager& online, BingoPreferences& preferences);

    void Init(const BnEventSyncResponse& response);  // after each login
    bool IsInitialized() const { return _isInitialized; }
    void UpdateAllEventsCache(const BnEventSyncResponse& response);  // an absent list keeps its events
    void Tick(double seconds);  // once a second, looks for expired events

    // These return nullptr if there is no such event.
    GameEventPtr GetEvent(std::int64_t eventId) const;  // active or expired
    GameEventPtr CurrentActiveEvent() const { return _current; }
    GameEventPtr LastPlayedEvent() const;  // even if played before a restart
    void ForgetLastPlayed();               // once its end has been shown

    Events ActiveEvents() const;  // in the server's order: one of each name, and none for a segment
    Events ExpiredEvents() const { return {_expired.begin(), _expired.end()}; }

    // Reloads the events and the player's state. Call this after a failed request, since perhaps only its
    // response was lost.
    Ticket SyncEvents();
    // `onSuccess` also gets a refusal: check its JoinResult.
    void JoinEvent(std::int64_t eventId, std::function<void(const BnEventJoinResponse&)> onSuccess,
                   std::function<void(ApplicationCode)> onFailure,
                   std::optional<std::int64_t> entryCount = {});  // entries so far, when the price was shown
    // The responses to these two are in the event client. The game reports its matches in a batch instead:
    // see SendEventMatchReport.
    Ticket EventMatchStartNext(std::int64_t eventId, int cardNumber, const List<std::int64_t>& characterIds,
                               std::optional<std::int64_t> progress = {});
    Ticket EventMatchReport(std::int64_t eventId, std::int64_t score, std::int64_t starStart,
                            std::int64_t starEarned, const List<BnReportRequirementDto>& requirements);

    // Remembers which rewards were shown, until the next sync.
    void SetEventRewardsDisplayed(std::int64_t eventId) { _rewardsDisplayed.insert(eventId); }
    bool HasDisplayedEventRewards(std::int64_t eventId) const { return _rewardsDisplayed.contains(eventId); }

    // Returns false if the room prescribes no team, or doesn't exist. It is then played with the general
    // team.
    bool SetupEventCharacterTeam(const BnEventDto& event, std::int64_t roomIndex);
    CharacterTeamEvent& EventTeam() { return _team.value(); }

  private:
    using Cache = std::vector<std::shared_ptr<BnEventDto>>;
    void ForgetOtherAccount();
    void HandleOverdueResponse(const OnOverdueResponse& response);
    void KeepUnshown(const Cache& events);
    void ExpireEvents();
    void UpdateCurrentActiveEvent();

    BingoOnlineManager& _online;
    BingoPreferences& _preferences;
    Cache _active, _expired;
    Cache _unshown;       // rewards and ends not shown yet, which the next sync would drop
    std::string _userId;  // the user of _unshown
    GameEventPtr _current;
    std::set<std::int64_t> _rewardsDisplayed;
    std::optional<CharacterTeamEvent> _team;
    double _secondsSinceCheck = 0;
    bool _isInitialized = false;
    Listening _listening;
};

}  // namespace bingo
