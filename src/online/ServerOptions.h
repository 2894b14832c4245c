#pragma once
#include <filesystem>
#include <optional>
#include <string>

namespace bingo {

// The streak of a new account: he came on so many days in a row, and has missed so many since.
struct EarlierStreak {
    int Days = 0;
    int DaysMissed = 0;
};

// How the services on this machine are set up. No request can change it.
struct ServerOptions {
    std::filesystem::path File;  // where they keep everything. Without one it ends with them
    int Progress = 0;            // new accounts have won the rooms from 1 to this one
    std::optional<int> Seed;     // of their chance

    // With it all rooms are open, and each match has the seeds N, N + 1000, N + 2000 and N + 3000.
    std::optional<int> MatchSeed;

    std::optional<EarlierStreak> Streak = EarlierStreak();  // none: the start call knows no streak

    std::string ReceiptSecret;  // of the stand-in store; without it paid purchases have to wait
    std::string ClientSecret;   // without it no claim for an advert is believed

    int PasswordCost = 17;  // of scrypt, as a power of two; only tests want less
};

}  // namespace bingo
