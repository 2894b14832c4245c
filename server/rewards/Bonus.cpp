// A bonus every few hours, and soon after it once more for an advert.
#include "online/records/BnBonusReward.h"
#include "server/Adverts.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

using Result = BnBonusRewardClaimResult;
using std::chrono::seconds;

// The first is ready by any device's clock. A claim from the future comes from a clock that was wrong: it is
// taken for one of now.
Date GetNextClaimDate(Services& services, const Caller& user) {
    const ServerBonus& bonus = services.Content->Tables.Bonus;
    const Date now = services.Time.UtcNow();
    services.Db.Run(
        "UPDATE bonuses SET due = ?2, advertUntil = min(advertUntil, ?3) WHERE user = ?1 AND due > ?2",
        user.Id, now + seconds(bonus.IntervalSeconds), now + seconds(bonus.AdvertSeconds));
    return services.Db.One<Date>("SELECT due FROM bonuses WHERE user = ?", user.Id).value_or(UnixEpoch);
}

// From a claim on, for a while and once.
bool IsAdvertOpen(Services& services, const Caller& user) {
    return services.Db
        .One<int>("SELECT 1 FROM bonuses WHERE user = ? AND advertUntil > ?", user.Id, services.Time.UtcNow())
        .has_value();
}

BnBonusRewardScheduledClaimResponse Claim(Services& services, const BnBonusRewardScheduledClaimRequest&,
                                          const Caller& user) {
    const ServerBonus& bonus = services.Content->Tables.Bonus;
    const Date now = services.Time.UtcNow();
    if (const Date due = GetNextClaimDate(services, user); now < due)
        return {.Result = Result::REWARD_CLAIM_FAILURE_NOT_AVAILABLE,
                .NextClaimDate = due,
                .AdWatchAvailable = IsAdvertOpen(services, user)};

    const Date due = now + seconds(bonus.IntervalSeconds);
    const bool offersAdvert = bonus.AdvertSeconds > 0;
    services.Db.Run("REPLACE INTO bonuses VALUES (?, ?, ?)", user.Id, due,
                    offersAdvert ? now + seconds(bonus.AdvertSeconds) : FirstDate);
    return {Result::REWARD_CLAIM_SUCCESS, services.Items.Grant(user.Id, bonus.Transaction), due,
            offersAdvert};
}

BnBonusRewardAdWatchClaimResponse ClaimForAdvert(Services& services,
                                                 const BnBonusRewardAdWatchClaimRequest& claim,
                                                 const Caller& user) {
    const Date due = GetNextClaimDate(services, user);
    if (!IsAdvertOpen(services, user))
        return {.Result = Result::REWARD_CLAIM_FAILURE_INVALID_LAST_CLAIM, .NextClaimDate = due};
    const auto advert =
        std::make_shared<PurchaseResult>(ClaimWatchedAdvert(services, user.Id, claim.AdWatchPayload));
    if (advert->result != PurchaseResult::Result::SUCCESS)
        return {Result::REWARD_CLAIM_FAILURE_INVALID_AD_WATCH, nullptr, due, advert};

    services.Db.Run("UPDATE bonuses SET advertUntil = ? WHERE user = ?", FirstDate, user.Id);
    return {Result::REWARD_CLAIM_SUCCESS,
            services.Items.Grant(user.Id, services.Content->Tables.Bonus.AdvertTransaction), due, advert};
}

}  // namespace

void AddBonus(Services& services) {
    services.Db.DefineTables(
        "bonus", {"CREATE TABLE bonuses (user INTEGER PRIMARY KEY, due INTEGER, advertUntil INTEGER)"});

    services.On<BnBonusRewardNextScheduledRequest>([&services](const auto&, const Caller& user) {
        return BnBonusRewardNextScheduledResponse{GetNextClaimDate(services, user)};
    });
    services.On<BnBonusRewardScheduledClaimRequest>(std::bind_front(Claim, std::ref(services)));
    services.On<BnBonusRewardAdWatchClaimRequest>(std::bind_front(ClaimForAdvert, std::ref(services)));
}

}  // namespace bingo
