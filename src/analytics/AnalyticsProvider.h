#pragma once
#include <variant>
#include <vector>

#include "foundation/fields/Convert.h"

namespace bingo {

// A value of an enumeration, for sinks that want its number and those that want its name.
struct AnalyticsEnum {
    template <class E>
        requires std::is_enum_v<E>
    AnalyticsEnum(E value) : Number(int(value)), Name(ToText(value)) {}
    bool operator==(const AnalyticsEnum&) const = default;

    int Number;
    std::string Name;
};

// It keeps the type that it was given, as far as the sink. The first is none.
using AnalyticsValue =
    std::variant<std::monostate, std::int32_t, std::int64_t, bool, double, std::string, AnalyticsEnum>;

// One fact of an event, or of the player.
struct AnalyticsParameter {
    std::string Name;
    AnalyticsValue Value;
    bool operator==(const AnalyticsParameter&) const = default;
};
using AnalyticsParameters = std::vector<AnalyticsParameter>;

// A sink: where events leave the game.
class IAnalyticsProvider {
  public:
    virtual ~IAnalyticsProvider() = default;
    virtual void SetUserId(const Text& userId) = 0;  // absent: nobody
    virtual void SetUserAttributes(const AnalyticsParameters& parameters) = 0;
    virtual void TrackEvent(const std::string& eventName, double value, const std::string& info,
                            const AnalyticsParameters& parameters) = 0;
    virtual void FlushEvents() = 0;
};

// Hands each call to all its sinks, in their order. What one throws is logged, and stops nobody.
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

// A sink that hears nothing.
class PassthroughAnalyticsProvider : public IAnalyticsProvider {
  public:
    void SetUserId(const Text&) override {}
    void SetUserAttributes(const AnalyticsParameters&) override {}
    void TrackEvent(const std::string&, double, const std::string&, const AnalyticsParameters&) override {}
    void FlushEvents() override {}
};

}  // namespace bingo
