#pragma once
#include <map>

#include "foundation/Log.h"
#include "foundation/fields/Convert.h"

namespace bingo {

// A source of configuration values, as text. The caller provides the default for a missing key:
//
//     config.Query("coppa.Enabled", "") == "true"
//     config.QueryAsJson("Timing_Popup_Delay", 1.5)
class IConfigProvider {
  public:
    virtual ~IConfigProvider() = default;
    virtual std::optional<std::string> TryQuery(std::string_view key) const = 0;  // absent if unknown

    std::string Query(std::string_view key, std::string_view fallback) const {
        return TryQuery(key).value_or(std::string(fallback));
    }

    // Calls back only if the value isn't empty.
    void QueryThen(std::string_view key, const auto& onAvailable) const {
        if (const std::string value = Query(key, ""); !value.empty())
            onAvailable(value);
    }

    // Reads the value with FromText. Absent if it isn't a T.
    template <class T>
    std::optional<T> QueryAsPrimitive(std::string_view key, T fallback) const {
        const std::optional<std::string> value = TryQuery(key);
        return value ? FromText<T>(*value) : fallback;
    }

    // Reads the value as JSON, so a text needs quotation marks. A malformed value is logged and counts as
    // missing.
    template <class T>
    T QueryAsJson(std::string_view key, T fallback) const {
        const std::optional<std::string> value = TryQuery(key);
        if (!value)
            return fallback;
        if constexpr (std::is_arithmetic_v<T>)
            if (const std::optional<T> number = FromText<T>(*value))
                return *number;  // people write .5 and +3, which JSON doesn't have
        try {
            return FromJson<T>(*value);
        } catch (const std::exception& error) {
            LogWarning("configuration: " + std::string(key) + " is \"" + *value + "\" (" + error.what() +
                       "); using " + ToJson(fallback));
            return fallback;
        }
    }
};

// Configuration values that the owner fills in.
class ManualConfigProvider : public IConfigProvider {
  public:
    std::map<std::string, std::string, std::less<>> Config;
    std::optional<std::string> TryQuery(std::string_view key) const override {
        const auto found = Config.find(key);
        return found == Config.end() ? std::nullopt : std::optional(found->second);
    }
};

}  // namespace bingo
