#pragma once
#include <set>

#include "foundation/Listening.h"
#include "online/records/BnEvent.h"
#include "player/CharacterTeam.h"
#include "player/TicketSet.h"

namespace bingo {

class BingoOnlineManager;
struct OnLateAnswer;

// An event as the service keeps it. A join shows in it at once; a sync brings new ones, and leaves this as it
// was. It always has its EventProperties.
using GameEventPtr = std::shared_ptr<const BnEventDto>;

// Keeps the timed events that the server has told of, and makes their calls. It shows nothing, and tells of
// changes on the bus: OnGameEventsUpdated, OnGameEventCurrentActiveChanged, OnGameEventJoined.
class ServiceGameEvent {
  public:
    using Events = std::vector<GameEventPtr>;  // in the server's order

    ServiceGameEvent(BingoOnlineManager& online, BingoPreferences& preferences);

    void Init(const BnEventSyncResponse& response);  // after each login
    bool IsInitialized() const { return _isInitialized; }
    void UpdateAllEventsCache(const BnEventSyncResponse& response);  // an absent list stays as it is
    void Tick(double seconds);  // once a second, what has run out expires

    // These give none where there is none.
    GameEventPtr GetEvent(std::int64_t eventId) const;  // active or expired
    GameEventPtr CurrentActiveEvent() const { return _current; }
    GameEventPtr LastPlayedEvent() const;  // also of an earlier run
    void ForgetLastPlayed();               // once he has heard that it is over

    Events ActiveEvents() const;  // those that are shown: one of each name, and none of a segment
    Events ExpiredEvents() const { return {_expired.begin(), _expired.end()}; }

    // Reads anew which there are, and what he has: where a call has failed, he may have paid or won.
    Ticket SyncEvents();
    // `onSuccess` gets every answer: it tells whether he has joined.
    void JoinEvent(std::int64_t eventId, std::function<void(const BnEventJoinResponse&)> onSuccess,
                   std::function<void(ApplicationCode)> onFailure,
                   std::optional<std::int64_t> entryCount = {});  // behind which he was shown the price
    // What these two get is in the event client.
    Ticket EventMatchStartNext(std::int64_t eventId, int cardNumber, const List<std::int64_t>& characterIds,
                               std::optional<std::int64_t> progress = {});
    Ticket EventMatchReport(std::int64_t eventId, std::int64_t score, std::int64_t starStart,
                            std::int64_t starEarned, const List<BnReportRequirementDto>& requirements);

    // Until the next sync.
    void SetEventRewardsDisplayed(std::int64_t eventId) { _rewardsDisplayed.insert(eventId); }
    bool HasDisplayedEventRewards(std::int64_t eventId) const { return _rewardsDisplayed.contains(eventId); }

    // False for a room that prescribes no team, or isn't there: that is played with the general team.
    bool SetupEventCharacterTeam(const BnEventDto& event, std::int64_t roomIndex);
    CharacterTeamEvent& EventTeam() { return _team.value(); }

  private:
    using Cache = std::vector<std::shared_ptr<BnEventDto>>;
    void ForgetOtherAccount();
    void HearLate(const OnLateAnswer& late);
    void KeepUntold(const Cache& events);
    void ExpireEvents();
    void UpdateCurrentActiveEvent();

    BingoOnlineManager& _online;
    BingoPreferences& _preferences;
    Cache _active, _expired;
    Cache _untold;        // what the next sync would hide, though he hasn't seen it
    std::string _userId;  // whose that is
    GameEventPtr _current;
    std::set<std::int64_t> _rewardsDisplayed;
    std::optional<CharacterTeamEvent> _team;
    double _secondsSinceCheck = 0;
    bool _isInitialized = false;
    Listening _listening;
};

}  // namespace bingo
