#include "server/events/Entry.h"

#include <algorithm>

namespace bingo {

FIELDS(EntryState, Instance, RunScore, MatchId, OlderMatchIds, PaidCompletions, PaidIntervals)

void Entry::DefineTables(Database& db) {
    db.DefineTables("eventEntries", {R"(
        CREATE TABLE eventEntries (user INTEGER, event INTEGER, state TEXT, isClosed INTEGER,
                                   PRIMARY KEY (user, event)) WITHOUT ROWID)"});
}

Entry::Entry(Services& services, std::int64_t userId, const bingo::Turn& turn)
    : EntryState(services.Db
                     .One<EntryState>("SELECT state FROM eventEntries WHERE user = ? AND event = ?", userId,
                                      turn.EventId)
                     .value_or(EntryState())),
      Turn(turn),
      UserId(userId),
      _services(services),
      _level(services.Users.GetRecord(userId).level) {
    if (Instance.EntryDate <= services.Time.UtcNow())
        return;
    StartTime();  // it was joined while the clock was ahead
    services.Db.Run("UPDATE eventEntries SET state = ? WHERE user = ? AND event = ?",
                    static_cast<const EntryState&>(*this), userId, turn.EventId);
}

std::optional<Entry> Entry::Find(Services& services, std::int64_t userId, std::int64_t eventId) {
    const std::optional<bingo::Turn> turn = Turn::Find(*services.Content, eventId);
    return turn ? std::optional(Entry(services, userId, *turn)) : std::nullopt;
}

std::vector<Entry> Entry::GetActive(Services& services, std::int64_t userId) {
    std::vector<Entry> unscheduled, scheduled;
    for (const auto& event : services.Content->Events)
        if (const std::optional<bingo::Turn> turn = Turn::At(*event, services.Time.UtcNow()))
            if (const Entry entry(services, userId, *turn); entry.IsOpen())
                (event->Schedule ? scheduled : unscheduled).push_back(entry);
    return std::move(unscheduled.empty() ? scheduled : unscheduled);
}

std::vector<Entry> Entry::GetEnded(Services& services, std::int64_t userId) {
    std::vector<Entry> ended;
    for (const std::int64_t eventId : services.Db.All<std::int64_t>(
             "SELECT event FROM eventEntries WHERE user = ? AND NOT isClosed", userId))
        if (const std::optional<Entry> entry = Find(services, userId, eventId); entry && entry->IsOver())
            ended.push_back(*entry);
    return ended;
}

bool Entry::HasExpired() const {
    return Instance.ExpireDate.value_or(Turn.End) <= _services.Time.UtcNow() ||
           (Rules().MaxLevel > 0 && _level >= Rules().MaxLevel);
}

bool Entry::HasReachedLimit() const {
    return Instance.EntryCount >= Rules().MaxEntryCount.value_or(INT32_MAX) ||
           Instance.CompleteCount >= Rules().MaxCompleteCount.value_or(INT32_MAX);
}

// Scheduled events stay until their end, for their ranks.
bool Entry::IsOver() const {
    return HasExpired() || (!Turn.Event.Schedule && !Instance.IsEntered && HasReachedLimit());
}

bool Entry::IsOpen() const {
    return _level >= Rules().MinLevel && !IsOver();
}

bool Entry::IsActive() const {
    return std::ranges::any_of(GetActive(_services, UserId),
                               [this](const Entry& active) { return active.Turn.EventId == Turn.EventId; });
}

const ServerRoom* Entry::FindCurrentRoom() const {
    const std::vector<ServerRoom>& rooms = Turn.Event.Rooms;
    return Instance.IsEntered && Instance.CurrentRoom < std::ssize(rooms) ? &rooms[Instance.CurrentRoom]
                                                                          : nullptr;
}

void Entry::StartTime() {
    Instance.EntryDate = _services.Time.UtcNow();
    if (const std::optional<std::int32_t>& seconds = Rules().DurationInSeconds)
        Instance.ExpireDate = *Instance.EntryDate + std::chrono::seconds(*seconds);
}

void Entry::Save() const {
    _services.Db.Run("REPLACE INTO eventEntries VALUES (?, ?, ?, 0)", UserId, Turn.EventId,
                     static_cast<const EntryState&>(*this));
}

void Entry::Close() const {
    _services.Db.Run("UPDATE eventEntries SET isClosed = 1 WHERE user = ? AND event = ?", UserId,
                     Turn.EventId);
}

}  // namespace bingo
