#pragma once
#include "app/settings/IConfigProvider.h"
#include "foundation/Clock.h"
#include "online/ServerOptions.h"
#include "platform/system/ChildProcess.h"
#include "platform/system/CredentialStore.h"
#include "platform/system/Web.h"

namespace bingo {

// That of the setting; without one, the one of that name in the store, which is made when it is first needed.
std::string GetOrMakeSecret(const IConfigProvider& config, const char* setting, CredentialStore& credentials,
                            const char* name);

// The secrets that the services know too. When the configuration has none, the game makes one at its first
// start and keeps it. They sign requests, the receipts of the stand-in store, and claims for adverts.
std::string GetChecksumSecret(const IConfigProvider& config, CredentialStore& credentials);
std::string GetReceiptSecret(const IConfigProvider& config, CredentialStore& credentials);
std::string GetClientSecret(const IConfigProvider& config, CredentialStore& credentials);

// The services on this machine, for a game whose configuration names no others. They end with the game.
//
// They need a moment to start, and only whoever first asks for their address waits for them. When they fail
// to start there is no address, and the setting named by FailureKey tells why. Should they die later, the
// next request waits until they are found again under the same address.
//
// All requests of the game pass here on their way to the web, since the services go by the game's clock: they
// are told the time before each.
class LocalServer : public IConfigProvider, public IWebClient {
  public:
    static constexpr const char* FailureKey = "client.ServerFailure";
    static constexpr const char* FileName = "server.db";  // in the player's data folder

    LocalServer(IWebClient& web, const Clock& clock) : _web(web), _clock(clock) {}
    void Start(const std::string& checksumSecret, const ServerOptions& options);  // throws

    std::optional<std::string> TryQuery(std::string_view key) const override;
    std::shared_ptr<const WebResponse> Send(WebRequest request) override;

    int ProcessId() const { return _process->Id(); }

  private:
    void Launch(const std::string& port);
    void WaitForStart() const;
    bool Revive();

    IWebClient& _web;
    const Clock& _clock;
    std::vector<std::string> _arguments, _environment;
    mutable std::optional<ChildProcess> _process;
    mutable std::optional<std::string> _url;  // one of these, once it was waited for
    mutable std::optional<std::string> _failure;
};

}  // namespace bingo
