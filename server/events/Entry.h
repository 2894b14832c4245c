#pragma once
#include "server/Services.h"
#include "server/events/Turn.h"

namespace bingo {

// A player's saved state in a turn.
struct EntryState {
    BnEventInstanceDto Instance;       // without the rank
    std::int64_t RunScore = 0;         // total for the rooms won since joining
    std::int64_t MatchId = 0;          // the last match started for the current room; 0 if none
    List<std::int64_t> OlderMatchIds;  // earlier matches for the same room, which may still be reported
    std::int32_t PaidCompletions = 0;
    std::int64_t PaidIntervals = 0;
};

// A player's part in one turn of an event, even before joining.
class Entry : public EntryState {
  public:
    static void DefineTables(Database& db);
    static std::optional<Entry> Find(Services& services, std::int64_t userId, std::int64_t eventId);

    // Returns the events open to the player, including scheduled ones without entries left. An event without
    // a schedule hides all scheduled ones, as the game shows only one event at a time.
    static std::vector<Entry> GetActive(Services& services, std::int64_t userId);
    // Returns the ended events that the player took part in, until Close is called.
    static std::vector<Entry> GetEnded(Services& services, std::int64_t userId);

    const bingo::Turn Turn;
    const std::int64_t UserId;

    const BnEventPropertiesDto& Rules() const { return Turn.Event.Properties; }
    bool HasJoined() const { return Instance.EntryCount > 0; }
    bool HasExpired() const;  // by time or by the player's level
    bool HasReachedLimit() const;
    bool IsActive() const;
    const ServerRoom* FindCurrentRoom() const;  // null unless entered

    void StartTime();  // sets the entry's date, and with it the player's own time limit, if there is one
    void Save() const;
    // Call this once the rewards are paid and reported: GetEnded then omits the entry. Save undoes it.
    void Close() const;

  private:
    Entry(Services& services, std::int64_t userId, const bingo::Turn& turn);
    bool IsOver() const;
    bool IsOpen() const;

    Services& _services;
    std::int64_t _level;
};

}  // namespace bingo
