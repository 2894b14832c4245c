#include "server/Stakes.h"

#include "online/request/KeptCalls.h"
#include "server/AllServices.h"
#include "server/MatchRules.h"

namespace bingo {

// Games don't confirm responses, so the oldest payments are dropped.
void Stakes::Keep(Services& services, const Caller& user, const TxOutput& cost, std::int64_t matchId,
                  std::int64_t offer) {
    constexpr int MaxKept = 50;
    if (user.CallName.empty())
        return;
    services.Db.Run("REPLACE INTO stakes VALUES (NULL, ?, ?, ?, ?, ?)", user.Id, user.CallName, matchId,
                    cost->txInstanceOutputs.front().itemDeltas, offer);
    services.Db.Run(
        "DELETE FROM stakes WHERE id IN (SELECT id FROM stakes WHERE user = ? ORDER BY id DESC LIMIT -1 "
        "OFFSET ?)",
        user.Id, MaxKept);
}

void Stakes::OnReport(Services& services, std::int64_t userId, std::int64_t matchId, bool isWon) {
    services.Db.Run("DELETE FROM stakes WHERE user = ? AND matchId = ? AND (offer = 0 OR ?)", userId, matchId,
                    isWon);
}

// Refunds a payment once. A refunded match can't be reported.
static void PayBack(Services& services, std::int64_t userId, const Text& callName) {
    const auto stake = services.Db.One<std::int64_t, std::int64_t, List<ItemDelta>>(
        "DELETE FROM stakes WHERE user = ? AND name = ? RETURNING matchId, offer, deltas", userId, callName);
    if (!stake)
        return;
    const auto& [matchId, offer, deltas] = *stake;
    if (!offer)
        services.Db.Run("DELETE FROM openMatches WHERE id = ?", matchId);

    std::vector<ItemChange> changes;
    for (const ItemDelta& delta : deltas)
        changes.push_back({delta.itemDef_id, -delta.quantityDelta});
    services.Items.Change(userId, changes);  // refunds nothing if items gained with the bingos are used up
}

void AddStakes(Services& services) {
    services.Db.DefineTables("stakes", {R"(
        CREATE TABLE stakes (id INTEGER PRIMARY KEY, user INTEGER, name TEXT, matchId INTEGER, deltas TEXT,
                             UNIQUE (user, name)))",
                                        "ALTER TABLE stakes ADD offer INTEGER DEFAULT 0"});

    services.On<TakeBackRequest>([&services](const TakeBackRequest& request, const Caller& user) {
        if (request.callName.size() > CallLog::MaxNameLength)
            throw Refusal(ApplicationCode::HttpBadRequest, "No call has such a long name");
        PayBack(services, user.Id, request.callName);
        // The request may still arrive, and must do nothing then.
        services.Calls.Keep(user.Id, request.callName, services.Time.UtcNow(), std::nullopt);
    });
}

}  // namespace bingo
