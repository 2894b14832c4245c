// Codes that a player types to get items.
#include <algorithm>

#include "foundation/text/StringTools.h"
#include "online/records/ProductKey.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

// Ignores case, and hyphens, which the game inserts before it sends a code.
std::string Bare(std::string_view key) {
    std::string bare = ToUpper(key);
    std::erase(bare, '-');
    return bare;
}

RedeemProductKeyResponse Redeem(Services& services, const RedeemProductKeyRequest& request,
                                const Caller& user) {
    using Result = RedeemProductKeyResult;
    const std::string key = Bare(request.prodKey);
    const List<ServerCode>& codes = services.Content->Tables.Codes;
    const auto code = std::ranges::find(codes, key, [](const ServerCode& it) { return Bare(it.Key); });
    if (key.empty() || code == codes.end())
        return {Result::Failure_KeyUnknown, user.Id};
    if (code->End && *code->End <= services.Time.UtcNow())
        return {Result::Failure_KeyExpired, user.Id};
    if (services.Db.One<int>("SELECT 1 FROM redeemedCodes WHERE key = ? AND (user = ? OR ?) LIMIT 1", key,
                             user.Id, code->IsOnceInAll))
        return {Result::Failure_KeyInUse, user.Id};

    std::vector<ItemChange> present;
    for (const auto& [itemDefId, quantity] : code->Gives)
        present.push_back({itemDefId, quantity});
    const TxOutput output = services.Items.Change(user.Id, present);
    if (!Succeeded(output))
        return {Result::Undefined, user.Id};
    services.Db.Run("INSERT INTO redeemedCodes VALUES (?, ?)", key, user.Id);
    return {.result = Result::Success, .user_id = user.Id, .itemTxOutput = output};
}

}  // namespace

void AddCodes(Services& services) {
    services.Db.DefineTables(
        "codes",
        {"CREATE TABLE redeemedCodes (key TEXT, user INTEGER, PRIMARY KEY (key, user)) WITHOUT ROWID"});
    services.On<RedeemProductKeyRequest>(std::bind_front(Redeem, std::ref(services)));
}

}  // namespace bingo
