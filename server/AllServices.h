#pragma once
#include "server/Services.h"

namespace bingo {

struct BnBankedRewardAddResponse;

// Each sets up the services of one file.
void AddAccount(Services& services);
void AddAnalytics(Services& services);
void AddAdverts(Services& services);
void AddBnEventMatch(Services& services);
void AddBnEventSync(Services& services);
void AddBank(Services& services);
void AddBnGacha(Services& services);
void AddBnMatch(Services& services);
void AddBnStart(Services& services);
void AddBonus(Services& services);
void AddBonusBingos(Services& services);
void AddChallenge(Services& services);
void AddCodes(Services& services);
void AddFriends(Services& services);
void AddGifts(Services& services);
void AddHealthCheck(Services& services);
void AddIap(Services& services);
void AddItemTx(Services& services);
void AddLeaderboards(Services& services);
void AddNeighbours(Services& services);
void AddNews(Services& services);
void AddPlatformStats(Services& services);
void AddStakes(Services& services);
void AddStreak(Services& services);

inline void AddAllServices(Services& services) {
    // Upgrades the tables of these services all together or not at all. Services has upgraded its own before.
    services.Db.Transact([&] {
        AddAccount(services);
        AddAnalytics(services);
        AddAdverts(services);
        AddBnEventMatch(services);
        AddBnEventSync(services);
        AddBank(services);
        AddBnGacha(services);
        AddBnMatch(services);
        AddBnStart(services);
        AddBonus(services);
        AddBonusBingos(services);
        AddChallenge(services);
        AddCodes(services);
        AddFriends(services);
        AddGifts(services);
        AddHealthCheck(services);
        AddIap(services);
        AddItemTx(services);
        AddLeaderboards(services);
        AddNeighbours(services);
        AddNews(services);
        AddPlatformStats(services);
        AddStakes(services);
        AddStreak(services);
        services.Db.RefuseUnknownTables();
    });
}

// What else these files provide.
std::string ListReports(Services& services);  // Analytics.cpp: for a terminal, newest first
// ItemTx.cpp: refills the player's allowance for reported finds by what such a match contains on average.
void RenewAllowance(Services& services, std::int64_t userId, const struct DealtMatch& match);
// rewards/Streak.cpp: handles the streak's part of the start; stores whether the player is a child.
std::shared_ptr<struct StartDailyRewardResponse> StartStreak(Services& services,
                                                             const struct BnStartRequest& start,
                                                             const Caller& user);
// rewards/Bank.cpp: adds a match of the story to the bank.
std::shared_ptr<BnBankedRewardAddResponse> AddMatchToBank(Services& services, std::int64_t userId,
                                                          const BnMatchMetaDto& match);
// BnMatch.cpp: wins the rooms up to this one with one star each, rewards included.
void WinRoomsUpTo(Services& services, std::int64_t userId, std::int64_t roomId);

}  // namespace bingo
