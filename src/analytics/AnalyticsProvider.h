#pragma once
#include <variant>
#include <vector>

#include "foundation/fields/Convert.h"

namespace bingo {

// An enum value, for sinks that want its number and for sinks that want its name.
struct AnalyticsEnum {
    template <class E>
        requires std::is_enum_v<E>
    AnalyticsEnum(E value) : Number(int(value)), Name(ToText(value)) {}
    bool operator==(const AnalyticsEnum&) const = default;

    int Number;
    std::string Name;
};

// The value of a parameter, which reaches the sink with its original type. std::monostate means no value.
using AnalyticsValue =
    std::variant<std::monostate, std::int32_t, std::int64_t, bool, double, std::string, AnalyticsEnum>;

// A named value of an event, or of the player.
struct AnalyticsParameter {
    std::string Name;
    AnalyticsValue Value;
    bool operator==(const AnalyticsParameter&) const = default;
};
using AnalyticsParameters = std::vector<AnalyticsParameter>;

// A sink for the events of the game.
class IAnalyticsProvider {
  public:
    virtual ~IAnalyticsProvider() = default;
    virtual void SetUserId(const Text& userId) = 0;  // absent if there is no user
    virtual void SetUserAttributes(const AnalyticsParameters& parameters) = 0;
    virtual void TrackEvent(const std::string& eventName, double value, const std::string& info,
                            const AnalyticsParameters& parameters) = 0;
    virtual void FlushEvents() = 0;
};

// Passes each call to all its sinks, in order. Logs what a sink throws, and goes on with the next.
class AnalyticsProvider : public IAnalyticsProvider {
  public:
    void AddProvider(IAnalyticsProvider& provider) { _providers.push_back(&provider); }

    void SetUserId(const Text& userId) override;
    void SetUserAttributes(const AnalyticsParameters& parameters) override;
    void TrackEvent(const std::string& eventName, double value, const std::string& info,
                    const AnalyticsParameters& parameters) override;
    void FlushEvents() override;

  private:
    std::vector<IAnalyticsProvider*> _providers;
};

// A sink that ignores everything.
class PassthroughAnalyticsProvider : public IAnalyticsProvider {
  public:
    void SetUserId(const Text&) override {}
    void SetUserAttributes(const AnalyticsParameters&) override {}
    void TrackEvent(const std::string&, double, const std::string&, const AnalyticsParameters&) override {}
    void FlushEvents() override {}
};

}  // namespace bingo
