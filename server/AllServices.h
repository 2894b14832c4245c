#pragma once
#include "server/Services.h"

namespace bingo {

struct BnBankedRewardAddResponse;

// What answers the game, a file each.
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
    // An upgrade of the file is made whole or not at all.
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

// What one of them does for the others.
std::string ListReports(Services& services);  // Analytics.cpp: for a terminal, the newest first
// ItemTx.cpp: a match that he has paid for has been reported.
void RenewAllowance(Services& services, std::int64_t userId, const struct DealtMatch& match);
// Streak.cpp: its part of the start, which also tells whether he is a child.
std::shared_ptr<struct StartDailyRewardResponse> StartStreak(Services& services,
                                                             const struct BnStartRequest& start,
                                                             const Caller& user);
// rewards/Bank.cpp: a match of the story has been reported.
std::shared_ptr<BnBankedRewardAddResponse> AddMatchToBank(Services& services, std::int64_t userId,
                                                          const BnMatchMetaDto& match);
// BnMatch.cpp: with one star each and all that they give, as far as there are rooms.
void WinRoomsUpTo(Services& services, std::int64_t userId, std::int64_t roomId);

}  // namespace bingo
