#pragma once
#include "foundation/Routine.h"
#include "platform/sdk/NeighbourRecords.h"
#include "platform/sdk/SocialSdk.h"

namespace bingo {

class CredentialStore;
class IWebClient;
struct StandInHost;

// "Neighbours", a social network of animals. It runs on the game's server, at "client.ServerUrl", so all
// games of one server share it. The player logs in by picking a seat, which is an account for players, and
// stays logged in across runs. Events stay on this machine.
class SocialStandIn : public ISocialSdk {
  public:
    SocialStandIn(const StandInHost& host, IWebClient& web, CredentialStore& credentials)
        : _host(host), _web(web), _credentials(credentials) {}

    bool IsInitialized() const override { return _isInitialized; }
    void Init(std::function<void()> onInitialized) override;
    void ActivateApp() override;

    void LogIn(const std::vector<std::string>& readPermissions, OnResult onResult) override;
    void LogOut() override;
    std::optional<AccessToken> GetCurrentToken() const override;  // absent before the first Init

    void GetGraph(const std::string& query, OnResult onResult) override;
    void FeedShare(const FeedPost& post, OnResult onResult) override;
    void SendAppRequest(const AppRequest& request, OnResult onResult) override;

    void LogEvent(const std::string& name, const Parameters& parameters) override;
    void LogPurchase(float price, const std::string& currency, const Parameters& parameters) override;

  private:
    using Call = std::function<Routine<SocialResult>()>;
    struct Choice {
        std::string Name;  // of its button, for scripts
        std::string Caption;
    };

    void Run(Call call, OnResult onResult);
    Routine<SocialResult> CheckLogin();
    Routine<SocialResult> ChooseSeat();
    Routine<SocialResult> Confirm(std::string path, std::string titleKey, neighbours::Message message);
    Routine<std::optional<std::size_t>> Ask(std::string titleKey, std::string text,
                                            std::vector<Choice> choices);
    Routine<SocialResult> Fetch(std::string path, std::string body, std::string token);
    Routine<SocialResult> Fetch(std::string path, std::string body = "");

    std::string GetRoot() const;
    neighbours::Login GetStoredLogin() const;

    const StandInHost& _host;
    IWebClient& _web;
    CredentialStore& _credentials;
    bool _hasInitBegun = false;
    bool _isInitialized = false;
    std::vector<std::function<void()>> _waitingForInit;
    std::vector<OnResult> _waitingForLogin;
};

}  // namespace bingo
