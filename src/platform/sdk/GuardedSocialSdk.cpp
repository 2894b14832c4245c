#include "platform/sdk/GuardedSocialSdk.h"

#include <utility>

#include "foundation/Guard.h"

namespace bingo {
namespace {

// Destroys the game's callback after its call, even if the SDK keeps its own: some popups close then.
void Ask(const ISocialSdk::OnResult& onResult, const auto& call) {
    const auto waiting = std::make_shared<ISocialSdk::OnResult>(onResult);
    const auto respond = [waiting](const SocialResult& result) {
        if (const auto callback = std::exchange(*waiting, {}))
            Guard([&] { callback(result); });
    };
    try {
        call(respond);
    } catch (const std::exception& error) {
        LogException(error);
        respond({.Error = error.what()});
    }
}

}  // namespace

bool GuardedSocialSdk::IsInitialized() const {
    bool isInitialized = false;
    Guard([&] { isInitialized = _sdk.IsInitialized(); });
    return isInitialized;
}

void GuardedSocialSdk::Init(std::function<void()> onInitialized) {
    Ask([onInitialized](const SocialResult&) { onInitialized(); },
        [&](const OnResult& respond) { _sdk.Init([respond] { respond({}); }); });
}

void GuardedSocialSdk::ActivateApp() {
    Guard([&] { _sdk.ActivateApp(); });
}

void GuardedSocialSdk::LogIn(const std::vector<std::string>& readPermissions, OnResult onResult) {
    Ask(onResult, [&](const OnResult& respond) { _sdk.LogIn(readPermissions, respond); });
}

void GuardedSocialSdk::LogOut() {
    Guard([&] { _sdk.LogOut(); });
}

std::optional<AccessToken> GuardedSocialSdk::GetCurrentToken() const {
    std::optional<AccessToken> token;
    Guard([&] { token = _sdk.GetCurrentToken(); });
    return token;
}

void GuardedSocialSdk::GetGraph(const std::string& query, OnResult onResult) {
    Ask(onResult, [&](const OnResult& respond) { _sdk.GetGraph(query, respond); });
}

void GuardedSocialSdk::FeedShare(const FeedPost& post, OnResult onResult) {
    Ask(onResult, [&](const OnResult& respond) { _sdk.FeedShare(post, respond); });
}

void GuardedSocialSdk::SendAppRequest(const AppRequest& request, OnResult onResult) {
    Ask(onResult, [&](const OnResult& respond) { _sdk.SendAppRequest(request, respond); });
}

void GuardedSocialSdk::LogEvent(const std::string& name, const Parameters& parameters) {
    Guard([&] { _sdk.LogEvent(name, parameters); });
}

void GuardedSocialSdk::LogPurchase(float price, const std::string& currency, const Parameters& parameters) {
    Guard([&] { _sdk.LogPurchase(price, currency, parameters); });
}

}  // namespace bingo
