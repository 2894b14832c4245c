#include "online/LocalServer.h"

#include "online/request/TamperProofing.h"
#include "platform/system/Resources.h"

namespace bingo {

// Enough for a busy machine. A server that ends while starting is noticed at once.
static constexpr double MaxStartSeconds = 60;

std::string GetOrMakeSecret(const IConfigProvider& config, const char* setting, CredentialStore& credentials,
                            const char* name) {
    const std::string configured = config.Query(setting, "");
    if (!configured.empty())
        return configured;
    if (!credentials.Find(name) || credentials.Find(name)->empty())
        credentials.Set(name, MakeSecret());
    return *credentials.Find(name);
}

std::string GetChecksumSecret(const IConfigProvider& config, CredentialStore& credentials) {
    return GetOrMakeSecret(config, "client.ChecksumSecret", credentials, "checksum.secret");
}

std::string GetReceiptSecret(const IConfigProvider& config, CredentialStore& credentials) {
    return GetOrMakeSecret(config, "client.ReceiptSecret", credentials, "receipt.secret");
}

std::string GetClientSecret(const IConfigProvider& config, CredentialStore& credentials) {
    return GetOrMakeSecret(config, "client.ClientSecret", credentials, "client.secret");
}

void LocalServer::Start(const std::string& checksumSecret, const ServerOptions& options) {
    _arguments = {"--for-game", "--file", options.File, "--progress", ToText(options.Progress)};
    if (options.Seed)
        _arguments.insert(_arguments.end(), {"--seed", ToText(*options.Seed)});
    if (options.MatchSeed)
        _arguments.insert(_arguments.end(), {"--match-seed", ToText(*options.MatchSeed)});
    if (options.Streak)
        _arguments.insert(_arguments.end(), {"--streak-days", ToText(options.Streak->Days), "--streak-missed",
                                             ToText(options.Streak->DaysMissed)});
    else
        _arguments.emplace_back("--no-streak");
    _url = _failure = std::nullopt;
    _environment = {"BINGO_CHECKSUM_SECRET=" + checksumSecret,
                    "BINGO_RECEIPT_SECRET=" + options.ReceiptSecret,
                    "BINGO_CLIENT_SECRET=" + options.ClientSecret};
    Launch("0");
}

void LocalServer::Launch(const std::string& port) {
    std::vector<std::string> arguments = _arguments;
    arguments.insert(arguments.end(), {"--port", port});
    _process.emplace(ProgramFolder() + "bingo-server", arguments, _environment);
}

// Restarts the server at the same address. If this fails, the next request tries again.
bool LocalServer::Revive() {
    LogWarning("bingo-server has ended; restarting it");
    try {
        Launch(_url->substr(_url->rfind(':') + 1));
        // Waits until the server prints its address. ReadLine throws if the server ends.
        for (std::string line; (line = _process->ReadLine(MaxStartSeconds)) != *_url;)
            LogError("bingo-server has not started: " + line);
        return true;
    } catch (const std::exception& error) {
        LogException(error);
        return false;
    }
}

std::optional<std::string> LocalServer::TryQuery(std::string_view key) const {
    const bool isBundles = key == "client.AssetBundleUrl";
    if (!_process || (!isBundles && key != "client.ServerUrl" && key != FailureKey))
        return std::nullopt;
    WaitForStart();
    if (key == FailureKey)
        return _failure;
    return _url && isBundles ? *_url + "/bundles" : _url;
}

// The first line from the server is its address, or an error message.
void LocalServer::WaitForStart() const {
    if (_url || _failure)
        return;
    try {
        const std::string line = _process->ReadLine(MaxStartSeconds);
        (line.starts_with("http://") ? _url : _failure) = line;
    } catch (const std::exception& error) {
        _failure = error.what();
    }
    if (_failure)
        LogError("bingo-server has not started: " + *_failure);
}

std::shared_ptr<const WebResponse> LocalServer::Send(WebRequest request) {
    if (_url && request.Url.starts_with(*_url)) {
        // Once the server has ended, another program may take its port, and must not see the player's data.
        if ((!_process || !_process->IsRunning()) && !Revive())
            return std::make_shared<WebResponse>(
                WebResponse{.IsDone = true, .Error = "bingo-server has ended"});
        _process->WriteLine(DateToText(_clock.ServerNow()));
    }
    return _web.Send(std::move(request));
}

}  // namespace bingo
