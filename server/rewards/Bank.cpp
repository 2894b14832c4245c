// The bank: matches of the story add diamonds, up to a limit, and a token pays them all out.
#include <algorithm>

#include "online/records/BnBankedReward.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

using Result = BnBankedRewardResult;
constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;

std::int64_t GetQuantity(Services& services, std::int64_t userId) {
    return services.Db.One<std::int64_t>("SELECT quantity FROM banks WHERE user = ?", userId)
        .value_or(services.Content->Tables.Bank.StartQuantity);
}

List<BnBankedRewardDto> GetItems(Services& services, std::int64_t userId) {
    const BankRules& rules = services.Content->Tables.Bank;
    const BnBankedRewardDefDto definition{"", rules.StartQuantity, rules.MaxQuantity,
                                          float(rules.ForEachCard)};
    return {{Diamonds,
             std::make_shared<BnBankedRewardInstanceDto>(
                 BnBankedRewardInstanceDto{GetQuantity(services, userId)}),
             std::make_shared<BnBankedRewardDefDto>(definition)}};
}

BnBankedRewardClaimResponse Claim(Services& services, const BnBankedRewardClaimRequest&, const Caller& user) {
    const std::int64_t quantity = GetQuantity(services, user.Id);
    if (quantity <= 0)
        return {.Result = Result::FAILED_NO_ITEMS, .Items = GetItems(services, user.Id)};
    const TxOutput paid =
        services.Items.Change(user.Id, {{BnItemDefId::TokenBankedReward, -1}, {Diamonds, quantity}});
    if (!Succeeded(paid))
        return {.Result = Result::FAILED_INSUFFICIENT_FUNDS, .Items = GetItems(services, user.Id)};

    services.Db.Run("DELETE FROM banks WHERE user = ?", user.Id);
    BnBankedRewardClaimResponse response{
        .Result = Result::SUCCESS, .TxOutput = paid, .Items = GetItems(services, user.Id)};
    response.Rewards.push_back({Diamonds, quantity});
    return response;
}

}  // namespace

void AddBank(Services& services) {
    // Without a row, a bank holds StartQuantity.
    services.Db.DefineTables("bank", {"CREATE TABLE banks (user INTEGER PRIMARY KEY, quantity INTEGER)"});

    services.On<BnBankedRewardClaimRequest>(std::bind_front(Claim, std::ref(services)));
    services.On<BnBankedRewardSyncRequest>([&services](const BnBankedRewardSyncRequest&, const Caller& user) {
        return BnBankedRewardSyncResponse{Result::SUCCESS, GetItems(services, user.Id)};
    });
}

std::shared_ptr<BnBankedRewardAddResponse> AddMatchToBank(Services& services, std::int64_t userId,
                                                          const BnMatchMetaDto& match) {
    const BankRules& rules = services.Content->Tables.Bank;
    const std::int64_t before = GetQuantity(services, userId);
    const std::int64_t room = std::max<std::int64_t>(rules.MaxQuantity - before, 0);
    const std::int64_t added = std::min(rules.ForEachCard * match.CardNumber, room);
    services.Db.Run("REPLACE INTO banks VALUES (?, ?)", userId, before + added);

    const auto response = std::make_shared<BnBankedRewardAddResponse>();
    *response = {.Result = Result::SUCCESS, .Items = GetItems(services, userId)};
    response->ItemsAdded.push_back({Diamonds, added});
    return response;
}

}  // namespace bingo
