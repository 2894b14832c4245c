#pragma once
#include "app/settings/IConfigProvider.h"
#include "foundation/Clock.h"
#include "online/ServerOptions.h"
#include "platform/system/ChildProcess.h"
#include "platform/system/CredentialStore.h"
#include "platform/system/Web.h"

namespace bingo {

// Returns the configured secret, or the stored one of the given name, which is created on first use.
std::string GetOrMakeSecret(const IConfigProvider& config, const char* setting, CredentialStore& credentials,
                            const char* name);

// The secrets shared with the services, created and kept if not configured. They sign requests, the receipts
// of the stand-in store, and claims for adverts.
std::string GetChecksumSecret(const IConfigProvider& config, CredentialStore& credentials);
std::string GetReceiptSecret(const IConfigProvider& config, CredentialStore& credentials);
std::string GetClientSecret(const IConfigProvider& config, CredentialStore& credentials);

// Runs bingo-server, for a game without other configured services. The server ends with the game.
//
// The server needs a moment to start; the first query for its address or for FailureKey waits for it. If it
// fails to start, there is no address and the setting FailureKey has the reason. If it ends later, the next
// request restarts it at the same address, and waits too.
//
// All web requests of the game pass through here, since the server follows the game's clock: it gets the time
// before each request.
class LocalServer : public IConfigProvider, public IWebClient {
  public:
    static constexpr const char* FailureKey = "client.ServerFailure";
    static constexpr const char* FileName = "server.db";  // in the player's data folder

    LocalServer(IWebClient& web, const Clock& clock) : _web(web), _clock(clock) {}
    // Throws if the program bingo-server is missing.
    void Start(const std::string& checksumSecret, const ServerOptions& options);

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
    mutable std::optional<std::string> _url;  // this or _failure is set after WaitForStart
    mutable std::optional<std::string> _failure;
};

}  // namespace bingo
