#pragma once
#include "platform/sdk/SocialSdk.h"

namespace bingo {

// Forwards to a social network's SDK, and logs its exceptions. A call that throws counts as failed, and its
// callback runs at once, within the call. Exceptions of the game's callbacks don't reach the SDK.
class GuardedSocialSdk : public ISocialSdk {
  public:
    explicit GuardedSocialSdk(ISocialSdk& sdk) : _sdk(sdk) {}

    bool IsInitialized() const override;
    void Init(std::function<void()> onInitialized) override;
    void ActivateApp() override;

    void LogIn(const std::vector<std::string>& readPermissions, OnResult onResult) override;
    void LogOut() override;
    std::optional<AccessToken> GetCurrentToken() const override;

    void GetGraph(const std::string& query, OnResult onResult) override;
    void FeedShare(const FeedPost& post, OnResult onResult) override;
    void SendAppRequest(const AppRequest& request, OnResult onResult) override;

    void LogEvent(const std::string& name, const Parameters& parameters) override;
    void LogPurchase(float price, const std::string& currency, const Parameters& parameters) override;

  private:
    ISocialSdk& _sdk;
};

}  // namespace bingo
