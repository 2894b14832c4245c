// A reward for each day on which the player returns. Days are in UTC, by the server's clock. In many places
// they change in the middle of the player's day, so a missed day doesn't break the streak: only a long
// absence does.
#include <algorithm>

#include "foundation/Calendar.h"
#include "online/records/BnStart.h"
#include "online/records/DailyReward.h"
#include "online/records/HealthCheck.h"
#include "server/Adverts.h"
#include "server/AllServices.h"
#include "server/social/Friends.h"

namespace bingo {

// A player's saved streak.
struct StoredStreak {
    std::string Policy = "default";
    std::int32_t Day = 0;  // the last one paid; 0 if none
    std::int32_t DayBefore = 0;
    Date PaidOn;
    Date VisitedOn;                // the last visit, paid or not
    std::optional<Date> BrokenOn;  // when a repair was first offered, until answered
    bool HasAdvertBonus = false;   // for the last day paid
    bool IsChild = false;
};
FIELDS(StoredStreak, Policy, Day, DayBefore, PaidOn, VisitedOn, BrokenOn, HasAdvertBonus, IsChild)

namespace {

using enum DailyRewardResult;
using namespace std::chrono_literals;

constexpr TimeSpan MaxAbsence = 48h;
constexpr TimeSpan TimeToAnswer = 24h;  // not until midnight, which may be a minute away

// One player's streak, during a request.
class Streak {
  public:
    Streak(Services& services, const Caller& user)
        : _services(services), _tables(services.Content->Tables), _userId(user.Id) {
        const auto stored =
            services.Db.One<StoredStreak>("SELECT streak FROM streaks WHERE user = ?", user.Id);
        Stored = stored.value_or(StoredStreak());
        if (const auto& trial = services.Options.Streak; !stored && trial && trial->Days > 0) {
            Stored.Day = trial->Days;
            Stored.PaidOn = services.Time.UtcNow() - std::chrono::days(1 + trial->DaysMissed) - 1min;
        }
        // Dates in the future come from a clock that was wrong.
        const Date now = services.Time.UtcNow();
        Stored.PaidOn = std::min(Stored.PaidOn, now);
        Stored.VisitedOn = std::min(std::max(Stored.VisitedOn, Stored.PaidOn), now);
        if (Stored.BrokenOn > now)
            Stored.BrokenOn.reset();
    }
    void Save() { _services.Db.Run("REPLACE INTO streaks VALUES (?, ?)", _userId, Stored); }

    // Applies the rule, saves the streak, and returns its new state.
    template <class Response, class Rule>
    Response Apply(const DailyRewardBaseRequest& request, Rule rule) {
        Response response;
        _friendCount = request.friendCount.get();
        response.result = FindPolicy() ? rule(response) : Failed_StartSystem;
        Save();
        response.txOutputs = _outputs;
        response.currentUserState = std::make_shared<DrUserStateDto>(
            DrUserStateDto{.policy_id = FindPolicy() ? FindPolicy()->id : 0,
                           .user_id = _userId,
                           .drSequence_id = FindDay(Stored.Day) ? FindDay(Stored.Day)->id : 0,
                           .loginSequence = Stored.Day,
                           .prevLoginSequence = Stored.DayBefore,
                           .collectionTimeLocal = Stored.PaidOn,
                           .collectionTimeUTC = Stored.PaidOn,
                           .watchadCount = Stored.HasAdvertBonus ? 1 : 0});
        return response;
    }

    DailyRewardResult Start() {
        const bool isBroken = IsBroken();
        const Date now = Stored.VisitedOn = _services.Time.UtcNow();
        if (DaysBetween(Stored.PaidOn, now) <= 0)
            return Failed_AlreadyClaimed;
        if (!isBroken)
            return PayNextDay();
        // Offers a repair at each visit for a whole day, then restarts the streak: a game without adverts
        // never answers. Children aren't asked.
        const Date askedOn = Stored.BrokenOn.value_or(now);
        if (Stored.IsChild || now - askedOn >= TimeToAnswer)
            return Pay(1);
        Stored.BrokenOn = askedOn;
        return Failed_BrokenStreak;
    }

    DailyRewardResult DontRepair() { return IsBroken() ? Pay(1) : Success_StreakNotBroken; }

    DailyRewardResult RepairByItemTx() {
        if (!IsBroken())
            return Success_StreakNotBroken;
        const DrSequenceDto* const day = FindDay(Stored.Day);
        if (!day || !day->repairStreak_itemTx_id)
            return Failed_RepairByItemTxNotDefined;
        const TxOutput price = _services.Items.Run(_userId, *day->repairStreak_itemTx_id);
        if (!Succeeded(price))
            return Failed_RepairWithItemTx;
        _outputs.push_back(*price);
        return PayNextDay();
    }

    DailyRewardResult RepairByAdvert(std::string_view claim, std::shared_ptr<PurchaseResult>& purchase) {
        if (!IsBroken())
            return Success_StreakNotBroken;
        const DrSequenceDto* const day = FindDay(Stored.Day);
        if (!day)
            return Failed_RepairStreakWithAd_NoSequenceDef;
        if (!day->repairStreakWatchAd)
            return Failed_RepairStreakWithAd_NotAllowed;
        return TakeAdvert(claim, purchase) ? PayNextDay() : Failed_RepairStreakWithAd_InvalidToken;
    }

    DailyRewardResult PayAdvertBonus(std::string_view claim, std::shared_ptr<PurchaseResult>& purchase) {
        const DrSequenceDto* const day = FindDay(Stored.Day);
        if (IsBroken())
            return Failed_WatchAdBonus_BrokenStreak;
        if (!day || DaysBetween(Stored.PaidOn, _services.Time.UtcNow()) > 0)
            return Failed_WatchAdBonus_NoSequenceDef;
        if (!day->watchAdBonus_itemTx_id)
            return Failed_WatchAdBonus_NoRewardDefined;
        if (Stored.HasAdvertBonus)
            return Failed_WatchAdBonus_AlreadyCollected;
        if (!TakeAdvert(claim, purchase))
            return Failed_WatchAdBonus_InvalidToken;
        Stored.HasAdvertBonus = true;
        Grant(*day->watchAdBonus_itemTx_id, int(day->watchAdBonusItemTxRunCount.value_or(1)));
        return Success;
    }

    StoredStreak Stored;

  private:
    const DrPolicyDto* FindPolicy() const {
        return FindBy(_tables.StreakPolicies, &DrPolicyDto::name, Stored.Policy);
    }
    const DrSequenceDto* FindDay(std::int32_t number) const {
        if (const DrPolicyDto* const policy = FindPolicy())
            for (const DrSequenceDto& day : _tables.StreakDays)
                if (day.policy_id == policy->id && day.streakSequence == number)
                    return &day;
        return nullptr;
    }
    static std::int64_t DaysBetween(Date first, Date second) {
        return (DaysSince1970(second) - DaysSince1970(first)).count();
    }
    // The streak can't break after its last day: the first day follows anyway.
    bool IsBroken() const {
        const Date longAgo = _services.Time.UtcNow() - MaxAbsence;
        return Stored.BrokenOn || (Stored.Day > 0 && FindDay(Stored.Day + 1) && Stored.VisitedOn < longAgo &&
                                   FindPolicy()->canStreakBreak && !HasPlayedSince(longAgo));
    }
    // Returns whether the player was still playing after the date, as a visit may last long. Requests of the
    // last hour belong to the current visit, and don't count.
    bool HasPlayedSince(Date date) const {
        return _services.Db
            .One<int>("SELECT 1 FROM calls WHERE user = ? AND time BETWEEN ? AND ?", _userId, date,
                      _services.Time.UtcNow() - 1h)
            .has_value();
    }

    bool TakeAdvert(std::string_view claim, std::shared_ptr<PurchaseResult>& purchase) {
        purchase = std::make_shared<PurchaseResult>(ClaimWatchedAdvert(_services, _userId, claim));
        return purchase->result == PurchaseResult::Result::SUCCESS;
    }

    // Returns the number of friends that the game claims, but no more than the services know.
    std::int64_t CountFriends() const {
        const ObfuscatedFriendCount* const said = _friendCount;
        if (!said || said->signature != (std::uint64_t(said->crc) << 32 | said->payload))
            return 0;
        return std::min<std::int64_t>(said->crc ^ said->payload,
                                      std::ssize(GetFriendIds(_services, _userId)));
    }

    DailyRewardResult PayNextDay() { return Pay(FindDay(Stored.Day + 1) ? Stored.Day + 1 : 1); }
    DailyRewardResult Pay(std::int32_t number) {
        const DrSequenceDto* const day = FindDay(number);
        if (!day)
            throw std::runtime_error("The streak has no day " + std::to_string(number));
        Stored.DayBefore = std::exchange(Stored.Day, number);
        Stored.PaidOn = _services.Time.UtcNow();
        Stored.HasAdvertBonus = false;
        Stored.BrokenOn.reset();

        if (day->reward_itemTx_id)
            Grant(*day->reward_itemTx_id);
        const std::int64_t friends = CountFriends();
        for (const DrFriendBonusDto& tier : _tables.StreakFriendBonuses) {
            if (tier.policy_id != day->policy_id || friends < tier.minFriends || friends > tier.maxFriends)
                continue;
            if (tier.itemTx_id > 0)
                Grant(tier.itemTx_id);
            break;
        }
        return Success;
    }

    void Grant(std::int64_t itemTxId, int runCount = 1) {
        _outputs.push_back(*_services.Items.Grant(_userId, itemTxId, runCount));
    }

    Services& _services;
    const ServerTables& _tables;
    std::int64_t _userId;
    const ObfuscatedFriendCount* _friendCount = nullptr;
    std::vector<ItemTxResponse::TxOutputDto> _outputs;
};

StartDailyRewardResponse Start(Services& services, const StartDailyRewardRequest& request,
                               const Caller& user) {
    const ServerTables& tables = services.Content->Tables;
    Streak streak(services, user);
    if (std::ranges::count(tables.StreakPolicies, request.policyName, &DrPolicyDto::name) > 0)
        streak.Stored.Policy = request.policyName;

    auto response = streak.Apply<StartDailyRewardResponse>(request, [&](auto&) { return streak.Start(); });
    response.policyName = streak.Stored.Policy;
    response.cacheUpdateData = std::make_shared<DrCacheUpdateDataDto>(
        DrCacheUpdateDataDto{tables.StreakDays, tables.StreakFriendBonuses, std::vector<DrDayOfWeekDto>(),
                             tables.StreakPolicies, std::vector<RewardTableEntryDto>()});
    return response;
}

bool IsChild(const Services& services, const ConfigDto& facts) {
    const int thisYear = int(ToCalendarDay(services.Time.UtcNow()).year());
    for (std::size_t i = 0; i < std::min(facts.Keys.size(), facts.Values.size()); ++i)
        if (facts.Keys[i] == "coppa.reportedbirthyear")
            return FromText<int>(facts.Values[i]).value_or(0) >=
                   thisYear - services.Content->Tables.OldestChild;
    return false;
}

}  // namespace

void AddStreak(Services& services) {
    services.Db.DefineTables("streak", {"CREATE TABLE streaks (user INTEGER PRIMARY KEY, streak TEXT)"});
    services.On<StartDailyRewardRequest>(std::bind_front(Start, std::ref(services)));

    const auto on = [&services]<class Request>(Request, auto rule) {
        services.On<Request>([&services, rule](const Request& request, const Caller& user) {
            Streak streak(services, user);
            return streak.Apply<Services::ResponseTo<Request>>(
                request, [&](auto& response) { return rule(streak, request, response); });
        });
    };
    on(DontRepairStreakRequest(), [](Streak& streak, auto&, auto&) { return streak.DontRepair(); });
    on(RepairStreakByItemTxRequest(), [](Streak& streak, auto&, auto&) { return streak.RepairByItemTx(); });
    on(RepairStreakByWatchAdRequest(), [](Streak& streak, auto& request, auto& response) {
        return streak.RepairByAdvert(request.wadPayload, response.purchase);
    });
    on(WatchAdBonusRequest(), [](Streak& streak, auto& request, auto& response) {
        return streak.PayAdvertBonus(request.wadPayload, response.purchase);
    });
}

std::shared_ptr<StartDailyRewardResponse> StartStreak(Services& services, const BnStartRequest& start,
                                                      const Caller& user) {
    if (!services.Options.Streak)
        return nullptr;
    Streak streak(services, user);
    streak.Stored.IsChild = start.Config && IsChild(services, *start.Config);
    streak.Save();
    return services.AskPart(start.startDailyRewardRequest, user);
}

}  // namespace bingo
