#pragma once
#include <optional>

#include "foundation/Date.h"
#include "online/ServerOptions.h"
#include "platform/sdk/AnalyticsSdk.h"

namespace bingo {

struct ScreenOptions;

// What a developer asks for, to try something out. The game's own server does its share, so all is charged,
// judged and kept as ever.
struct Trial {
    struct MatchChoice {
        int RoomId = 0;
        int CardNumber = 0;
        int Seed = 0;
    };

    std::optional<MatchChoice> Match;  // --match ROOM,CARDS,SEED: straight to its first ball
    std::optional<int> Progress;       // --progress N: a player who has won the rooms from 1 to N
    std::optional<int> Seed;           // --seed N: chance is the same each time
    std::optional<bingo::Date> Date;   // --date 2027-01-02T12:00: the game begins then, in UTC
    std::optional<TextMap>
        Notification;      // --notification '{"jumpto": "shop"}': a tap on it has opened the game
    bool LogsOut = false;  // --network logout: nothing in the game leaves the social network
    std::optional<bool> ShowsTutorials;   // --tutorials due or done, and with them the story's scenes
    std::optional<EarlierStreak> Streak;  // --streak DAYS,MISSED: without it a throw-away player has none
    bool OpensGiftScreen = false;         // --open gifts: the plain mailbox, to which no button leads

    static Trial Take(ScreenOptions& options);  // off the command line; throws with what is wrong

    // Who must not take the place of the real one.
    bool HasOwnPlayer() const { return Match || Progress || Streak; }
    bool NeedsOwnServer() const { return HasOwnPlayer() || Seed; }
    ServerOptions ForServer(std::filesystem::path file) const;
    void Prepare() const;  // the services of a game that is about to start
};

}  // namespace bingo
