#pragma once
#include <optional>
#include <string>

#include "foundation/Routine.h"

namespace bingo {

struct Device;

// Starts the game, up to the login. Ends with the login under way, with the login buttons, or with an error
// after which the player can only quit.
struct BingoFlowApplicationInit {
    const bingo::Device& Device;
    bool LogsInAsGuest = false;                // skips the login buttons on a device without an account
    std::optional<std::string> FolderRefusal;  // set if another running game uses the data folder
    std::optional<std::string> ConfigFailure;

    // Call this before any setting is read: until then, each has its default. Returns an error if the
    // player's own settings can't be read.
    static std::optional<std::string> SetupConfiguration();
    Routine<> Do();
    static void HandleException(const std::exception& error);  // for exceptions of Do
};

}  // namespace bingo
