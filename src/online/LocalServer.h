#pragma once
#include "app/settings/IConfigProvider.h"
#include "platform/system/ChildProcess.h"
#include "platform/system/CredentialStore.h"

namespace bingo {

// The secret that signs requests, which the services know too. When the configuration has none, the game
// makes one at its first start and keeps it.
std::string GetChecksumSecret(const IConfigProvider& config, CredentialStore& credentials);

// The services on this machine, for a game whose configuration names no others. They end with the game.
//
// They need a moment to start, and only who first asks for their address waits for them. When they
// fail to start there is no address, and calls fail as with any server that is off.
class LocalServer : public IConfigProvider {
  public:
    LocalServer(const std::string& checksumSecret, const std::filesystem::path& stateFile);  // throws
    std::optional<std::string> TryQuery(std::string_view key) const override;

  private:
    mutable ChildProcess _process;
    mutable std::optional<std::string> _url;  // once it was waited for; empty when it never came
};

}  // namespace bingo
