#pragma once
#include <deque>
#include <utility>

#include "platform/sdk/SocialSdk.h"

namespace bingo {

// A fake social network, whose calls wait until the test responds:
//
//     wrapper.RetrieveFriends(onFriends);
//     EXPECT_THAT(sdk.Respond({.RawResult = R"({"data": []})"}), StartsWith("/me/friends"));
class SocialSdkTest : public ISocialSdk {
  public:
    struct Call {
        std::string What;  // a query, "login" with its permissions, "share" or "request"
        OnResult Reply;
    };
    std::deque<Call> Pending;
    std::vector<FeedPost> Posts;
    std::vector<AppRequest> Requests;
    std::vector<std::string> Events;  // names passed to LogEvent; also "purchase" and "activate"
    std::optional<AccessToken> Token;
    bool Initialized = false;

    // Responds to the oldest pending call and returns what it was. Throws if there is none.
    std::string Respond(const SocialResult& result = {}) {
        const Call call = Pending.at(0);
        Pending.pop_front();
        if (result.Token)
            Token = result.Token;
        call.Reply(result);
        return call.What;
    }
    void FinishInit() {
        Initialized = true;
        for (const auto& onInitialized : std::exchange(_waitingForInit, {}))
            onInitialized();
    }

    bool IsInitialized() const override { return Initialized; }
    void Init(std::function<void()> onInitialized) override { _waitingForInit.push_back(onInitialized); }
    void ActivateApp() override { Events.push_back("activate"); }
    void LogIn(const std::vector<std::string>& readPermissions, OnResult onResult) override {
        Pending.push_back({"login", onResult});
        for (const std::string& permission : readPermissions)
            Pending.back().What += " " + permission;
    }
    void LogOut() override { Token.reset(); }
    std::optional<AccessToken> GetCurrentToken() const override { return Token; }
    void GetGraph(const std::string& query, OnResult onResult) override {
        Pending.push_back({query, onResult});
    }
    void FeedShare(const FeedPost& post, OnResult onResult) override {
        Posts.push_back(post);
        Pending.push_back({"share", onResult});
    }
    void SendAppRequest(const AppRequest& request, OnResult onResult) override {
        Requests.push_back(request);
        Pending.push_back({"request", onResult});
    }
    void LogEvent(const std::string& name, const Parameters&) override { Events.push_back(name); }
    void LogPurchase(float, const std::string&, const Parameters&) override { Events.push_back("purchase"); }

  private:
    std::vector<std::function<void()>> _waitingForInit;
};

}  // namespace bingo
