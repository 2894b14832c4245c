#include "online/LocalServer.h"

#include "online/request/TamperProofing.h"
#include "platform/system/Resources.h"

namespace bingo {

std::string GetChecksumSecret(const IConfigProvider& config, CredentialStore& credentials) {
    constexpr const char* Key = "checksum.secret";
    const std::string configured = config.Query("client.ChecksumSecret", "");
    if (!configured.empty())
        return configured;
    if (!credentials.Find(Key))
        credentials.Set(Key, MakeSecret());
    return *credentials.Find(Key);
}

LocalServer::LocalServer(const std::string& checksumSecret, const std::filesystem::path& stateFile)
    : _process(ProgramFolder() + "bingo-server", {"--for-game", "--port", "0", "--state", stateFile},
               {"BINGO_CHECKSUM_SECRET=" + checksumSecret}) {}

std::optional<std::string> LocalServer::TryQuery(std::string_view key) const {
    const bool isServer = key == "client.ServerUrl";
    if (!isServer && key != "client.AssetBundleUrl")
        return std::nullopt;
    if (!_url) {
        _url = "";
        try {
            _url = _process.ReadLine(10);
        } catch (const std::exception& error) {
            LogError(std::string("bingo-server has not started: ") + error.what());
        }
    }
    if (_url->empty())
        return std::nullopt;
    return isServer ? *_url : *_url + "/bundles";
}

}  // namespace bingo
