#include "analytics/BingoZeltaAnalytics.h"

#include "online/clients/AnalyticsClient.h"

namespace bingo {
namespace {

struct AsJson {
    Value operator()(std::monostate) const { return {}; }
    Value operator()(const AnalyticsEnum& value) const { return value.Name; }
    Value operator()(const auto& value) const { return value; }
};

Text OrUnknown(const Text& text) {
    return text.IsAbsent() ? "Unknown" : text;
}

}  // namespace

void BingoZeltaAnalytics::SetUserAttributes(const AnalyticsParameters& parameters) {
    TrackEvent("USER_ATTRIBUTES", 0, "", parameters);
}

void BingoZeltaAnalytics::TrackEvent(const std::string& eventName, double value, const std::string& info,
                                     const AnalyticsParameters& parameters) {
    if (UserId.IsAbsent())
        return;
    XDictionary<std::string, Value> values;
    for (const auto& [name, each] : parameters)
        values[name] = std::visit(AsJson(), each);
    _client
        .Track({OrUnknown(AppVersion), OrUnknown(DeviceId), UserId, "None", eventName, value, info, values})
        .Execute();
}

}  // namespace bingo
