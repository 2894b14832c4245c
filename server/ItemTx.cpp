// The two ways in which a client may change its items by itself.
#include <algorithm>
#include <cmath>

#include "online/records/BnStart.h"
#include "server/AllServices.h"
#include "server/ItemKinds.h"
#include "server/MatchRules.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

constexpr int MaxRuns = 100;

// Returns whether the transaction concerns a collection item whose character the player hasn't found. The
// transaction that rescues a character has the character's id, and a line for each of the character's items.
bool IsForLostCharacter(Services& services, const ItemTxDto& tx, const Caller& user) {
    const auto belongsToLostCharacter = [&](const ItemTxParamDto& line) {
        return line.in_ItemDef_id == tx.itemDef_id && IsCharacter(line.itemTx_id) &&
               services.Items.Get(user.Id, line.itemTx_id).quantity == 0;
    };
    return IsCollectionItem(tx.itemDef_id) &&
           std::ranges::any_of(services.Content->StaticData->itemTxParams, belongsToLostCharacter);
}

TxOutput RunForClient(Services& services, const RunItemTxRequest& request, const Caller& user) {
    const ItemTxDto* const tx =
        services.Content->FindTransaction(FromText<std::int64_t>(request.id).value_or(-1));
    if (!tx)
        return FailedOutput(ItemTxResult::Failure_ItemTxNotFound);
    if (std::ranges::count(services.Content->Tables.ClientTransactions, tx->id) == 0 ||
        IsForLostCharacter(services, *tx, user))
        return FailedOutput(ItemTxResult::Failure_NotAuthorized);
    if (request.version != BnItemTxVersion::Ignore && request.version != tx->version)
        return FailedOutput(ItemTxResult::Failure_IncorrectVersion);
    if (request.runCount < 1 || request.runCount > MaxRuns)
        return FailedOutput(ItemTxResult::Failure_Unknown);
    if (tx->id == BnItemTxId::RewardInviteAll && !HasInvitedAll(services, user.Id))
        return FailedOutput(ItemTxResult::Failure_RequirementsNotMet);
    if (IsCollectionItem(tx->itemDef_id) &&
        HasMovedOn(user, services.Items.Get(user.Id, tx->itemDef_id).quantity))
        return services.Items.Refuse(user.Id, tx->id, ItemTxResult::Failure_RequirementsNotMet);
    return services.Items.Run(user.Id, tx->id, request.runCount);
}

// Returns how much of a reported gain counts, and takes it from the player's allowance. The server can't see
// what is found in a match, so the items found there have an allowance, which RenewAllowance refills after
// matches.
std::int64_t TakeAllowance(Services& services, std::int64_t userId, std::int64_t itemDefId,
                           std::int64_t gain) {
    const std::int32_t* const allowed = services.Content->Tables.ReportableGains.Find(itemDefId);
    const auto reported =
        services.Db
            .One<std::int64_t>("SELECT quantity FROM reportedGains WHERE user = ? AND item = ?", userId,
                               itemDefId)
            .value_or(0);
    if (!allowed || reported >= *allowed)
        return 0;
    gain = std::min(gain, *allowed - reported);
    services.Db.Run("REPLACE INTO reportedGains VALUES (?, ?, ?)", userId, itemDefId, reported + gain);
    return gain;
}

// Limits a loss to what the player has. An item that marks a one-time reward as paid can't be removed.
std::int64_t LimitLoss(Services& services, std::int64_t userId, std::int64_t itemDefId, std::int64_t loss) {
    const bool isMark =
        std::ranges::any_of(services.Content->StaticData->itemTxParams, [&](const ItemTxParamDto& line) {
            return line.in_ItemDef_id == itemDefId && line.inMaxQuantity == 0;
        });
    return isMark ? 0 : std::min<std::int64_t>(loss, services.Items.Get(userId, itemDefId).quantity);
}

std::int64_t Bound(std::int64_t change) {
    return std::clamp<std::int64_t>(change, -INT32_MAX, INT32_MAX);
}

// Items whose change was cut to nothing are in the output too, to correct the client.
BnApplyItemInstanceDeltaResponse ApplyDeltas(Services& services,
                                             const BnApplyItemInstanceDeltaRequest& request,
                                             const Caller& user) {
    Map<std::int64_t, std::int64_t> sums;
    for (const BnItemInstanceDeltaDto& delta : request.Deltas)
        if (services.Content->FindItem(delta.ItemDefId))
            sums[delta.ItemDefId] += Bound(delta.Quantity);

    std::vector<ItemChange> changes;
    for (const auto& [itemDefId, sum] : sums)
        changes.push_back({itemDefId, sum > 0 ? TakeAllowance(services, user.Id, itemDefId, sum)
                                              : -LimitLoss(services, user.Id, itemDefId, -sum)});
    return {BnApplyItemInstanceDeltaResponse::RequestResult::Success,
            services.Items.Change(user.Id, changes)};
}

}  // namespace

void AddItemTx(Services& services) {
    services.Db.DefineTables("itemTx", {R"(
        CREATE TABLE reportedGains (user INTEGER, item INTEGER, quantity INTEGER, PRIMARY KEY (user, item))
            WITHOUT ROWID)",
                                        R"(
        CREATE TABLE bookedChanges (user INTEGER, item INTEGER, series TEXT, total INTEGER,
            PRIMARY KEY (user, item)) WITHOUT ROWID)",
                                        "DROP TABLE bookedChanges"});

    services.On<RunItemTxRequest>([&services](const RunItemTxRequest& request, const Caller& user) {
        return ItemTxResponse{RunForClient(services, request, user)};
    });
    services.On<BnApplyItemInstanceDeltaRequest>(std::bind_front(ApplyDeltas, std::ref(services)));
}

void RenewAllowance(Services& services, std::int64_t userId, const DealtMatch& match) {
    for (const auto& [itemDefId, allowed] : services.Content->Tables.ReportableGains)
        services.Db.Run(
            "UPDATE reportedGains SET quantity = max(quantity - ?, 0) WHERE user = ? AND item = ?",
            std::int64_t(std::ceil(CountFinds(match, itemDefId))), userId, itemDefId);
}

}  // namespace bingo
