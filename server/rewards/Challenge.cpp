// The daily challenge: one for each date in the player's time zone. The game's counts are trusted.
#include <algorithm>

#include "online/records/BnChallenge.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

using namespace std::chrono;

// Draws the same requirements for all players at the same level, so that friends can compare.
List<BnRequirementDto> DrawRequirements(const ServerContent& content, std::int64_t level, days date) {
    std::vector<ChallengeTask> tasks(content.Tables.ChallengeTasks.begin(),
                                     content.Tables.ChallengeTasks.end());
    std::erase_if(tasks, [level](const ChallengeTask& task) { return level < task.AfterRoom; });
    SystemRandom random(int(date.count()));
    Shuffle(tasks, random);

    List<BnRequirementDto> drawn;
    for (const ChallengeTask& task : tasks)
        if (drawn.size() < ChallengeDefines::ChallengeRequirementNumber &&
            std::ranges::count(drawn, task.Type, &BnRequirementDto::Type) == 0)
            drawn.push_back({task.Type, BnRequirementCondition::MoreOrEqual, task.Quantity});
    return drawn;
}

// Keys are random: devices store progress by key, and must not apply it to a challenge of a new server.db.
std::int32_t TakeKey(Database& db, std::int64_t userId, days date) {
    std::int32_t key = 0;
    do
        key = SystemRandom().Range(1, INT32_MAX);
    while (db.Run("INSERT OR IGNORE INTO challenges VALUES (?, ?, ?)", key, userId, date.count()) == 0);
    return key;
}

// Turns a challenge from the future, made while the clock was wrong, into today's.
void BringBack(Services& services, BnUserDto& record, days today, minutes offset) {
    BnChallengeDto* const challenge = record.challengeProgress.get();
    if (!challenge || challenge->DateStarted <= services.Time.UtcNow())
        return;
    challenge->DateStarted = UnixEpoch + today - offset;
    services.Users.SaveRecord(record);
    services.Db.Run("UPDATE challenges SET date = ?2 WHERE user = ?1 AND date > ?2", record.user_id,
                    today.count());
}

BnChallengeCreateResponse Create(Services& services, const BnChallengeCreateRequest& request,
                                 const Caller& user) {
    using Result = BnChallengeCreateResponse::RequestResult;
    const minutes offset(request.MinutesOffset);
    if (offset < hours(-12) || offset > hours(14))
        return {Result::FAILURE_OFFSET_RANGE};

    const Date now = services.Time.UtcNow();
    const days date = floor<days>(now + offset - UnixEpoch);
    BnUserDto record = services.Users.GetRecord(user.Id);
    BringBack(services, record, date, offset);
    if (record.challengeProgress && !IsExpired(*record.challengeProgress, now))
        return {Result::FAILURE_NOT_EXPIRED, record.challengeProgress};

    if (services.Db.One<int>("SELECT 1 FROM challenges WHERE user = ? AND date >= ?", user.Id, date.count()))
        return {Result::FAILURE_DATE_ACCOUNTED};
    const List<BnRequirementDto> requirements = DrawRequirements(*services.Content, record.level, date);
    if (requirements.empty())  // it would be complete at once
        return {Result::FAILURE_UNKNOWN};

    record.challengeProgress =
        std::make_shared<BnChallengeDto>(BnChallengeDto{.Key = TakeKey(services.Db, user.Id, date),
                                                        .DateStarted = UnixEpoch + date - offset,
                                                        .MinutesOffset = request.MinutesOffset,
                                                        .MinutesDuration = minutes(days(1)).count(),
                                                        .Requirements = requirements});
    services.Users.SaveRecord(record);
    return {Result::SUCCESS, record.challengeProgress};
}

BnChallengeClaimResponse Claim(Services& services, const BnChallengeClaimRequest& request,
                               const Caller& user) {
    using Result = BnChallengeClaimResponse::RequestResult;
    const auto isMet = [&](const BnRequirementDto& asked) {
        return std::ranges::any_of(request.ChallengeProgress, [&](const BnRequirementStateDto& counted) {
            return counted.Type == asked.Type && counted.Quantity >= asked.Quantity;
        });
    };
    BnUserDto record = services.Users.GetRecord(user.Id);
    BnChallengeDto* const challenge = record.challengeProgress.get();
    if (!challenge)
        return {Result::FAILURE_NO_CHALLENGE};
    if (IsClaimed(*challenge))
        return {Result::FAILURE_CLAIMED};
    if (IsExpired(*challenge, services.Time.UtcNow()))
        return {Result::FAILURE_EXPIRED};
    if (!std::ranges::all_of(challenge->Requirements, isMet))
        return {Result::FAILURE_REQUIREMENTS};

    const TxOutput reward = services.Items.Run(user.Id, BnChallengeItemTx::Daily_Challenge_1);
    if (!Succeeded(reward))
        return {Result::FAILURE_UNKNOWN};
    challenge->DateClaimed = services.Time.UtcNow();
    services.Users.SaveRecord(record);
    return {Result::SUCCESS, std::make_shared<BnUserDto>(record), reward};
}

}  // namespace

void AddChallenge(Services& services) {
    services.Db.DefineTables("challenge", {R"(
        CREATE TABLE challenges (key INTEGER PRIMARY KEY, user INTEGER, date INTEGER);
        CREATE INDEX challengesOfUser ON challenges (user, date))"});

    services.On<BnChallengeCreateRequest>(std::bind_front(Create, std::ref(services)));
    services.On<BnChallengeClaimRequest>(std::bind_front(Claim, std::ref(services)));
}

}  // namespace bingo
