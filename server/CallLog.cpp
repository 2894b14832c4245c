#include "server/CallLog.h"

#include "foundation/saving/Compress.h"
#include "server/Services.h"

namespace bingo {

CallLog::CallLog(Database& db) : _db(db) {
    db.DefineTables("calls", {R"(
        CREATE TABLE calls (id INTEGER PRIMARY KEY, user INTEGER, name TEXT, time INTEGER, answer TEXT,
                            UNIQUE (user, name));
        CREATE INDEX callsByTime ON calls (time);
        CREATE INDEX answersOfUser ON calls (user, id) WHERE answer IS NOT NULL)",
                              "UPDATE calls SET answer = NULL"});  // responses were uncompressed at first
}

std::optional<std::string> CallLog::FindResponse(std::int64_t userId, std::string_view name) {
    const auto call = _db.One<std::optional<std::string>>(
        "SELECT answer FROM calls WHERE user = ? AND name = ?", userId, name);
    if (call && !*call)
        throw Refusal(ApplicationCode::HttpGone, "Done already");
    return call ? std::optional(SnappyCompressor().Decompress(**call)) : std::nullopt;
}

void CallLog::Keep(std::int64_t userId, std::string_view name, Date now,
                   std::optional<std::string_view> response) {
    constexpr std::chrono::days KeptFor(30);
    constexpr int AlwaysKept = 1000;
    constexpr int ResponsesOfPlayer = 3;
    std::optional<std::string> compressed;
    if (response)  // the response to a first start is large: it has all the static data
        compressed = SnappyCompressor().Compress(*response);
    _db.Run("REPLACE INTO calls VALUES (NULL, ?, ?, ?, ?)", userId, name, now, compressed);
    // If the clock is ahead, all calls look old: so delete only two at a time, and never one of the latest.
    _db.Run(
        "DELETE FROM calls WHERE id <= (SELECT max(id) FROM calls) - ? AND id IN (SELECT id FROM calls WHERE "
        "time < ? ORDER BY time LIMIT 2)",
        AlwaysKept, now - KeptFor);
    // Replaces the rows, since SQLite never merges pages that an update leaves nearly empty.
    const auto outdated = _db.All<std::int64_t, std::string, Date>(
        "DELETE FROM calls WHERE id IN (SELECT id FROM calls WHERE user = ? AND answer IS NOT NULL ORDER BY "
        "id DESC LIMIT -1 OFFSET ?) RETURNING id, name, time",
        userId, ResponsesOfPlayer);
    for (const auto& [id, oldName, time] : outdated)
        _db.Run("INSERT INTO calls VALUES (?, ?, ?, ?, NULL)", id, userId, oldName, time);
}

}  // namespace bingo
