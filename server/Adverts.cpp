// Watched adverts, each of which pays once: with a token from escrow, as in the store, or for a signed claim.
// Only tokens have a daily limit; services that accept claims have rules of their own.
#include "server/Adverts.h"

#include <fmt/format.h>

#include "foundation/Calendar.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"
#include "online/AdClaimSigning.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

using Result = PurchaseResult::Result;

constexpr std::size_t MaxViewIdLength = 100;

int GetDayLimit(const Services& services) {
    const BnSettingDto* const limit =
        FindBy(services.Content->StaticData->bnSetting, &BnSettingDto::name, "WatchAd_DayLimit");
    return FromText<int>(limit ? limit->value : "").value_or(100);
}

void TakeView(Services& services, const AdvertViewRequest& view, const Caller& user) {
    if (view.viewId.empty() || view.viewId.size() > MaxViewIdLength)
        throw Refusal(ApplicationCode::HttpBadRequest, "A view needs an id");
    services.Db.Run("INSERT OR IGNORE INTO advertViews VALUES (?, ?, ?, 0, NULL)", view.viewId, user.Id,
                    services.Time.UtcNow());
}

// Uses up the oldest view, and returns its id.
std::optional<std::string> UseUpView(Services& services, std::int64_t userId) {
    const auto id = services.Db.One<std::string>(
        "SELECT id FROM advertViews WHERE user = ? AND NOT isPaid ORDER BY watched LIMIT 1", userId);
    if (id)
        services.Db.Run("UPDATE advertViews SET isPaid = 1 WHERE id = ?", *id);
    return id;
}

// Tokens are granted only when claimed: clients take their quantities from the output, and an old one would
// be wrong. Adverts beyond the limit wait for another day.
ClaimEscrowRewardsResponse HandOut(Services& services, const ClaimEscrowRewardsRequest&, const Caller& user) {
    std::vector<VerifyPurchaseResponse> rewards;
    while (CountTokensOfToday(services, user.Id) < GetDayLimit(services)) {
        const std::optional<std::string> viewId = UseUpView(services, user.Id);
        if (!viewId)
            break;
        services.Db.Run("UPDATE advertViews SET token = ? WHERE id = ?", services.Time.UtcNow(), *viewId);
        const PurchaseResult token{
            .result = Result::SUCCESS,
            .itemTxOutput = services.Items.Grant(user.Id, BnItemTxId::GainWatchAdTokenItemTx),
            .productId = DefaultAdToken,
            .receipt = ToBase64(*viewId),
            .redemptionTime = services.Time.UtcNow()};
        rewards.push_back({PurchaseClientType::FYBER, {token}});
    }
    return {std::move(rewards)};
}

bool IsGenuine(std::string_view signedClaim, const AdvertKeys& keys, std::string_view clientSecret) {
    AdClaimPayload claim;
    try {
        claim = FromJson<AdClaimPayload>(signedClaim.substr(signedClaim.find('.') + 1));
    } catch (const std::exception&) {
        return false;
    }
    claim.signature = keys.Nonce;
    const std::string expected = SignAdClaim(claim, ToBase64(clientSecret), keys.DataSecret);
    return !clientSecret.empty() && IsSameSecret(signedClaim, expected);
}

}  // namespace

void AddAdverts(Services& services) {
    services.Db.DefineTables(
        "adverts",
        {"CREATE TABLE advertViews (id TEXT PRIMARY KEY, user INTEGER, watched INTEGER, isPaid INTEGER)",
         "CREATE INDEX advertViewsOfUser ON advertViews (user, watched)",
         "CREATE TABLE advertKeys (user INTEGER PRIMARY KEY, dataSecret TEXT, nonce TEXT)",
         "ALTER TABLE advertViews ADD COLUMN token INTEGER"});

    services.On<AdvertViewRequest>(std::bind_front(TakeView, std::ref(services)));
    services.On<ClaimEscrowRewardsRequest>(std::bind_front(HandOut, std::ref(services)));
}

AdvertKeys GetAdvertKeys(Services& services, std::int64_t userId) {
    services.Db.Run("INSERT OR IGNORE INTO advertKeys VALUES (?, ?, ?)", userId, ToBase64(MakeSecret()),
                    MakeSecret());
    const auto [dataSecret, nonce] = *services.Db.One<std::string, std::string>(
        "SELECT dataSecret, nonce FROM advertKeys WHERE user = ?", userId);
    return {dataSecret, nonce};
}

int CountTokensOfToday(Services& services, std::int64_t userId) {
    const Date midnight = StartOfDay(services.Time.UtcNow());
    return *services.Db.One<int>(
        "SELECT count(*) FROM advertViews WHERE user = ? AND token >= ? AND token < ?", userId, midnight,
        midnight + std::chrono::days(1));
}

PurchaseResult ClaimWatchedAdvert(Services& services, std::int64_t userId, std::string_view signedClaim) {
    if (!IsGenuine(signedClaim, GetAdvertKeys(services, userId), services.Options.ClientSecret))
        return {.result = Result::INVALID_RECEIPT};
    if (!UseUpView(services, userId))
        return {.result = Result::GATEWAY_NOTFOUND};

    const std::string nonce = MakeSecret();
    services.Db.Run("UPDATE advertKeys SET nonce = ? WHERE user = ?", nonce, userId);
    return {.result = Result::SUCCESS,
            .remoteServerResponse = fmt::format("{}.{}", CountTokensOfToday(services, userId), nonce)};
}

}  // namespace bingo
