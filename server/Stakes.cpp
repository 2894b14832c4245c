#include "server/Stakes.h"

#include "server/MatchRules.h"

namespace bingo::Stakes {

void DefineTables(Database& db) {
    db.DefineTables("stakes", {R"(
        CREATE TABLE stakes (id INTEGER PRIMARY KEY, user INTEGER, name TEXT, matchId INTEGER, deltas TEXT,
                             UNIQUE (user, name)))"});
}

// Nobody tells of the answers that he has got, so the oldest make room.
void Keep(Services& services, const Caller& user, const TxOutput& cost, std::int64_t matchId) {
    constexpr int MostKept = 50;
    if (user.CallName.empty())
        return;
    services.Db.Run("REPLACE INTO stakes VALUES (NULL, ?, ?, ?, ?)", user.Id, user.CallName, matchId,
                    cost->txInstanceOutputs.front().itemDeltas);
    services.Db.Run(
        "DELETE FROM stakes WHERE id IN (SELECT id FROM stakes WHERE user = ? ORDER BY id DESC LIMIT -1 "
        "OFFSET ?)",
        user.Id, MostKept);
}

void OnReport(Services& services, std::int64_t userId, std::int64_t matchId) {
    services.Db.Run("DELETE FROM stakes WHERE user = ? AND matchId = ?", userId, matchId);
}

void PayBack(Services& services, std::int64_t userId, const Text& callName) {
    const auto stake = services.Db.One<std::int64_t, List<ItemDelta>>(
        "DELETE FROM stakes WHERE user = ? AND name = ? RETURNING matchId, deltas", userId, callName);
    if (!stake)
        return;
    const auto& [matchId, deltas] = *stake;
    if (const auto open = FindOpenMatch(services, userId); open && open->Meta.MatchId == matchId)
        CloseMatch(services, userId, open->Meta.Type, matchId);

    std::vector<ItemChange> changes;
    for (const ItemDelta& delta : deltas)
        changes.push_back({delta.itemDef_id, -delta.quantityDelta});
    services.Items.Change(userId, changes);  // fails when he has used what came with his bingos
}

}  // namespace bingo::Stakes
