#pragma once
#include <optional>

#include "foundation/Date.h"
#include "online/ServerOptions.h"
#include "platform/sdk/AnalyticsSdk.h"

namespace bingo {

struct ScreenOptions;

// Developer options to try something out. A player's earlier progress comes from the game's own server, so
// prices, results and saving work as usual.
struct Trial {
    struct MatchChoice {
        int RoomId = 0;
        int CardNumber = 0;
        int Seed = 0;
    };

    std::optional<MatchChoice> Match;     // --match ROOM,CARDS,SEED: straight to its first ball
    std::optional<int> Progress;          // --progress N: rooms 1 to N are won
    std::optional<int> Seed;              // --seed N: the same cards, balls and prizes each time
    std::optional<bingo::Date> Date;      // --date 2027-01-02T12:00: when the game starts, in UTC
    std::optional<TextMap> Notification;  // --notification '{"jumpto": "shop"}': tapped to open the game
    bool LogsOut = false;  // --network logout: leaves the social network, but keeps the account linked
    std::optional<bool> ShowsTutorials;   // --tutorials due or done; also the story's scenes
    std::optional<EarlierStreak> Streak;  // --streak DAYS,MISSED: without it a throw-away player has none
    bool OpensGiftScreen = false;         // --open gifts: the plain mailbox, to which no button leads

    // Reads and removes its options. Throws if one is invalid.
    static Trial Take(ScreenOptions& options);

    // Returns whether a throw-away player plays, whose data must not replace the real player's.
    bool HasThrowAwayPlayer() const { return Match || Progress || Streak; }
    bool NeedsOwnServer() const { return HasThrowAwayPlayer() || Seed; }
    ServerOptions ForServer(std::filesystem::path file) const;
    void Prepare() const;  // sets up the services before the game starts
};

}  // namespace bingo
