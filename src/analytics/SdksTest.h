#pragma once
#include "platform/sdk/AdvertSdk.h"
#include "platform/sdk/AnalyticsSdk.h"
#include "platform/sdk/SocialSdkTest.h"

// Fakes of outside services. They record their calls, and respond when the test runs the stored callbacks.
namespace bingo {

// An analytics SDK. Records calls such as "user 7", "property name=text" and "event name key=text".
struct AnalyticsSdkTest : IAnalyticsSdk {
    std::vector<std::string> Calls;
    DependencyStatus Dependencies = DependencyStatus::Available;
    FetchStatus Status = FetchStatus::Success;
    TextMap Fetched, Active;
    OnDone EndRepair, EndFetch;
    std::function<void(const PushMessage&)> Push;

    DependencyStatus CheckDependencies() override { return Dependencies; }
    void FixDependencies(OnDone onDone) override { EndRepair = onDone; }
    void Start(const Options&) override { Calls.push_back("start"); }
    void SetUserId(const std::string& userId) override { Calls.push_back("user " + userId); }
    void SetUserProperty(const std::string& name, const std::string& text) override {
        Calls.push_back("property " + name + "=" + text);
    }
    void LogEvent(const std::string& name, const TextMap& parameters) override {
        Calls.push_back("event " + name);
        for (const auto& [key, text] : parameters)
            Calls.back() += " " + key + "=" + text;
    }
    void Fetch(OnDone onDone) override {
        Calls.push_back("fetch");
        EndFetch = onDone;
    }
    FetchStatus LastFetchStatus() const override { return Status; }
    void ActivateFetched() override { Active = Fetched; }
    const TextMap& ActiveValues() const override { return Active; }
    void Subscribe(std::function<void(const std::string&)>,
                   std::function<void(const PushMessage&)> onMessage) override {
        Push = onMessage;
    }
};

// A social network that is already started. It records its events with all parameters.
struct SocialEventsTest : SocialSdkTest {
    std::vector<std::string> Calls;

    bool IsInitialized() const override { return true; }
    void Init(std::function<void()>) override { Calls.push_back("init"); }
    void LogEvent(const std::string& name, const Parameters& parameters) override {
        Calls.push_back(name + " " + ToJson(parameters));
    }
    void LogPurchase(float price, const std::string& currency, const Parameters& parameters) override {
        LogEvent(ToText(price) + " " + currency, parameters);
    }
};

// An advert network. The test responds to requests with Respond, and ends adverts with Finish.
struct AdvertSdkTest : IAdvertSdk {
    Settings Configured;
    std::vector<Account> Accounts;
    std::vector<Preloading> Changes;
    OnOffer Respond;
    OnFinished Finish;
    bool ThrowsOnStart = false, ThrowsOnPlay = false;

    void Configure(const Settings& settings) override { Configured = settings; }
    void Start(const Account& account) override {
        if (ThrowsOnStart)
            throw std::runtime_error("no adverts");
        Accounts.push_back(account);
    }
    void Request(OnOffer onOffer) override { Respond = onOffer; }
    void Play(const std::string&, std::function<void()>, OnFinished onFinished) override {
        if (ThrowsOnPlay)
            throw std::runtime_error("the advert is broken");
        Finish = onFinished;
    }
    void SetPreloading(Preloading change) override { Changes.push_back(change); }
};

}  // namespace bingo
