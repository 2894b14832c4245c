#pragma once
#include <optional>
#include <string>

#include "foundation/Routine.h"

namespace bingo {

struct Device;

// From the services, which are there but have done nothing yet, to the login. It ends with that under way,
// with the buttons that begin it, or with an error after which the player can only quit.
struct BingoFlowApplicationInit {
    const bingo::Device& Device;
    bool LogsInAsGuest = false;                // without asking, though the device has no account yet
    std::optional<std::string> FolderRefusal;  // when another game has the data folder
    std::optional<std::string> ConfigFailure;

    // Before all else: it tells which server to use. Returns why the player's own settings can't be read.
    static std::optional<std::string> SetupConfiguration();
    Routine<> Do();
    static void HandleException(const std::exception& error);  // of Do
};

}  // namespace bingo
