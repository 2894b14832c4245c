#include "server/Stakes.h"

#include "server/MatchRules.h"

namespace bingo::Stakes {
namespace {

// The lines of a program have no bounds that could be checked, only changes.
void AddChanges(std::vector<ItemChange>& changes, const List<ItemTxParamDto>& lines, int sign) {
    for (const ItemTxParamDto& line : lines)
        changes.push_back({line.in_ItemDef_id, sign * line.outChangeQuantity});
}

}  // namespace

void DefineTables(Database& db) {
    db.DefineTables("stakes",
                    {"CREATE TABLE entryStakes (user INTEGER PRIMARY KEY, price TEXT, isOwed INTEGER)",
                     "CREATE TABLE bingoStakes (user INTEGER PRIMARY KEY, matchId INTEGER, itemTx INTEGER)"});
}

TxOutput PayEntry(Services& services, std::int64_t userId, const List<ItemTxParamDto>& price) {
    std::vector<ItemChange> changes;
    if (const auto paid =
            services.Db.One<List<ItemTxParamDto>>("SELECT price FROM entryStakes WHERE user = ?", userId))
        AddChanges(changes, *paid, -1);
    AddChanges(changes, price, 1);
    const TxOutput cost = services.Items.Change(userId, changes);
    if (Succeeded(cost))
        services.Db.Run("REPLACE INTO entryStakes VALUES (?, ?, FALSE)", userId, price);
    return cost;
}

TxOutput PayBingos(Services& services, std::int64_t userId, std::int64_t matchId, std::int64_t itemTxId) {
    const TxOutput cost = services.Items.Run(userId, itemTxId);
    if (Succeeded(cost))
        services.Db.Run("REPLACE INTO bingoStakes VALUES (?, ?, ?)", userId, matchId, itemTxId);
    return cost;
}

void OnReport(Services& services, std::int64_t userId) {
    services.Db.Run("DELETE FROM entryStakes WHERE user = ?", userId);
}

void OnGameStart(Services& services, std::int64_t userId) {
    services.Db.Run("DELETE FROM entryStakes WHERE user = ? AND NOT isOwed", userId);
}

void OnSync(Services& services, std::int64_t userId) {
    services.Db.Run("UPDATE entryStakes SET isOwed = TRUE WHERE user = ?", userId);

    const auto bingos = services.Db.One<std::int64_t, std::int64_t>(
        "DELETE FROM bingoStakes WHERE user = ? RETURNING matchId, itemTx", userId);
    const std::optional<DealtMatch> match = bingos ? FindOpenMatch(services, userId) : std::nullopt;
    if (!match || match->Meta.MatchId != std::get<0>(*bingos))
        return;
    std::vector<ItemChange> changes;
    AddChanges(changes, services.Content->GetLines(std::get<1>(*bingos)), -1);
    services.Items.Change(userId, changes);  // fails when he has used what came with them
}

}  // namespace bingo::Stakes
