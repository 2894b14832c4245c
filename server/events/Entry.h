#pragma once
#include "server/Services.h"
#include "server/events/Turn.h"

namespace bingo {

// What is kept of a player in a turn.
struct EntryState {
    BnEventInstanceDto Instance;       // without the rank
    std::int64_t RunScore = 0;         // of the rooms that he has won since he joined
    std::int64_t MatchId = 0;          // the last that was dealt
    List<std::int64_t> OlderMatchIds;  // for the same room: he has begun it on two devices, or anew
    std::int32_t PaidCompletions = 0;
    std::int64_t PaidIntervals = 0;
};

// A player and a turn, whether he has joined it or not.
class Entry : public EntryState {
  public:
    static void DefineTables(Database& db);
    static std::optional<Entry> Find(Services& services, std::int64_t userId, std::int64_t eventId);

    // All turns that he can play now, or could if he had entries left. One without a schedule comes first: it
    // keeps those with one away.
    static std::vector<Entry> GetActive(Services& services, std::int64_t userId);
    // Those that he took part in, and whose end he has not been told yet.
    static std::vector<Entry> GetEnded(Services& services, std::int64_t userId);

    const bingo::Turn Turn;
    const std::int64_t UserId;

    const BnEventPropertiesDto& Rules() const { return Turn.Event.Properties; }
    bool HasJoined() const { return Instance.EntryCount > 0; }
    bool HasExpired() const;  // by the clock, or by his level
    bool HasReachedLimit() const;
    bool IsActive() const;
    const ServerRoom* FindCurrentRoom() const;  // none unless he is entered

    void StartTime();  // of a run, which may end before the turn does
    void Save() const;
    void Close() const;  // he has been paid and told; Save undoes it

  private:
    Entry(Services& services, std::int64_t userId, const bingo::Turn& turn);
    bool IsOver() const;
    bool IsOpen() const;

    Services& _services;
    std::int64_t _level;
};

}  // namespace bingo
