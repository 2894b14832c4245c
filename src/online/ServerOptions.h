#pragma once
#include <filesystem>
#include <optional>
#include <string>

namespace bingo {

// The streak of a new account: Days in a row with a visit, then DaysMissed without one.
struct EarlierStreak {
    int Days = 0;
    int DaysMissed = 0;
};

// The settings of our server. No request can change them.
struct ServerOptions {
    std::filesystem::path File;  // the database; if empty, it's in memory only
    int Progress = 0;            // new accounts have won rooms 1 to this one
    std::optional<int> Seed;     // for the server's random numbers

    // If set to N, all rooms are open, and each match has the seeds N, N + 1000, N + 2000 and N + 3000.
    std::optional<int> MatchSeed;

    std::optional<EarlierStreak> Streak = EarlierStreak();  // absent: no streak in the start response

    std::string ReceiptSecret;  // of the stand-in store; without it, paid purchases stay pending
    std::string ClientSecret;   // without it, claims for adverts are refused

    int PasswordCost = 17;  // log2 of the cost of scrypt; lower only in tests
};

}  // namespace bingo
