#pragma once
#include "online/records/EventSchedule.h"
#include "online/spare/Lifeline.h"

namespace bingo {

class HealthcheckClient;
class RequestFactory;

// Finds current and upcoming events. No event is current or next unless the last health check brought the
// server time.
class EventScheduleClient {
  public:
    using Schedules = List<EventScheduleDto>;
    using Selector = std::function<bool(const EventScheduleDto& schedule)>;

    EventScheduleClient(RequestFactory& factory, const Clock& clock, const HealthcheckClient& health)
        : _factory(factory), _clock(clock), _health(health) {}

    ServiceRequest<GetEventSchedulesResponse> GetEventSchedulesFromServer();
    ServiceRequest<GetEventSchedulesResponse> GetEventSchedulesNowAndNextFromServer();
    void CacheEventScheduleData(const GetEventSchedulesResponse& response);

    // Returns an absent list before the first response, and for an unknown type.
    const Schedules& GetEventSchedules() const { return eventScheduleCache; }
    Schedules GetEventSchedules(std::int64_t type) const;
    // Returns the schedules that start between the two dates.
    Schedules GetEventSchedules(Date rangeStart, Date rangeEnd) const;
    Schedules GetEventSchedules(std::int64_t type, Date rangeStart, Date rangeEnd) const;

    // Unlike IsHappening, excludes the start and end times themselves, and uses UTC where IsHappening uses
    // local time.
    Schedules GetActiveEventSchedules() const { return GetActiveEventSchedulesFromList(eventScheduleCache); }
    Schedules GetActiveEventSchedules(std::int64_t type) const;
    Schedules GetActiveEventSchedulesFromList(const Schedules& schedules) const;

    // Returns the active or next schedule. Forecasts are calculated from recurring schedules, and not stored.
    std::optional<EventScheduleDto> GetActiveOrNextSchedule(const Selector& selector,
                                                            bool allowForecast) const;
    static std::optional<EventScheduleDto> GetNextOccurrence(const EventScheduleDto& schedule);

    Schedules eventScheduleCache;
    XDictionary<std::int64_t, Schedules> eventsByTypeMap;
    XDictionary<std::string, Schedules> eventsBySearchKeyMap;
    void BuildLookupTables();  // the two maps, from the list

  private:
    template <class Request>
    ServiceRequest<GetEventSchedulesResponse> Fetch();

    RequestFactory& _factory;
    const Clock& _clock;
    const HealthcheckClient& _health;
    Lifeline _life;
};

}  // namespace bingo
