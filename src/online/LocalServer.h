#pragma once
#include "app/IConfigProvider.h"
#include "platform/ChildProcess.h"
#include "platform/CredentialStore.h"

namespace bingo {

// The secret that signs requests, which the services know too. When the configuration has none, the game
// makes one at its first start and keeps it.
std::string GetChecksumSecret(const IConfigProvider& config, CredentialStore& credentials);

// The services on this machine, for a game whose configuration names no others. They end with the game.
class LocalServer {
  public:
    LocalServer(const std::string& checksumSecret, const std::filesystem::path& stateFile);  // throws
    ManualConfigProvider Config;  // where they answer

  private:
    ChildProcess _process;
};

}  // namespace bingo
