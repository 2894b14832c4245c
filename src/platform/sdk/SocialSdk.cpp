#include "platform/sdk/SocialSdk.h"

#include "platform/sdk/StandIn.h"

namespace bingo {

void SocialStandIn::Init(std::function<void()> onInitialized) {
    _host.Record("social", "init");
    _host.Later([this, onInitialized = std::move(onInitialized)] {
        _isInitialized = true;
        onInitialized();
    });
}

void SocialStandIn::LogEvent(const std::string& name, const Parameters& parameters) {
    _host.Record("social", "event", {{"name", name}, {"parameters", parameters}});
}

void SocialStandIn::LogPurchase(float price, const std::string& currency, const Parameters& parameters) {
    _host.Record("social", "purchase",
                 {{"price", price}, {"currency", currency}, {"parameters", parameters}});
}

}  // namespace bingo
