// A bonus every few hours, and a second one for an advert soon after it.
#include "online/records/BnBonusReward.h"
#include "server/Adverts.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

using Result = BnBonusRewardClaimResult;
using std::chrono::seconds;

// Returns when the next bonus is due. The first is always due, whatever the device's clock says. A claim from
// the future was made while the clock was ahead, and counts as made now.
Date GetNextClaimDate(Services& services, const Caller& user) {
    const ServerBonus& bonus = services.Content->Tables.Bonus;
    const Date now = services.Time.UtcNow();
    services.Db.Run(
        "UPDATE bonuses SET due = ?2, advertUntil = min(advertUntil, ?3) WHERE user = ?1 AND due > ?2",
        user.Id, now + seconds(bonus.IntervalSeconds), now + seconds(bonus.AdvertSeconds));
    return services.Db.One<Date>("SELECT due FROM bonuses WHERE user = ?", user.Id).value_or(UnixEpoch);
}

// True for a while after a claim, until an advert has paid.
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
