#pragma once
#include <functional>

#include "foundation/fields/Value.h"

namespace bingo {

struct StandInHost;

// A social network. It never answers within the call.
class ISocialSdk {
  public:
    using Parameters = Map<std::string, Value>;

    virtual ~ISocialSdk() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Init(std::function<void()> onInitialized) = 0;  // several may ask, and each is answered

    // What it likes to know of the games that use it
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void LogPurchase(float price, const std::string& currency, const Parameters& parameters) = 0;
};

// Keeps the events on this machine.
class SocialStandIn : public ISocialSdk {
  public:
    explicit SocialStandIn(const StandInHost& host) : _host(host) {}

    bool IsInitialized() const override { return _isInitialized; }
    void Init(std::function<void()> onInitialized) override;
    void LogEvent(const std::string& name, const Parameters& parameters) override;
    void LogPurchase(float price, const std::string& currency, const Parameters& parameters) override;

  private:
    const StandInHost& _host;
    bool _isInitialized = false;
};

}  // namespace bingo
