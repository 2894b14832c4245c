#pragma once
#include "online/records/EventSchedule.h"
#include "online/spare/Lifeline.h"

namespace bingo {

class HealthcheckClient;
class RequestFactory;

// What takes place now, and what next. Without a health check there is no time of the services, and nothing
// is active or next.
class EventScheduleClient {
  public:
    using Schedules = List<EventScheduleDto>;
    using Selector = std::function<bool(const EventScheduleDto& schedule)>;

    EventScheduleClient(RequestFactory& factory, const Clock& clock, const HealthcheckClient& health)
        : _factory(factory), _clock(clock), _health(health) {}

    ServiceRequest<GetEventSchedulesResponse> GetEventSchedulesFromServer();
    ServiceRequest<GetEventSchedulesResponse> GetEventSchedulesNowAndNextFromServer();
    void CacheEventScheduleData(const GetEventSchedulesResponse& response);

    // Absent before the first answer, and for an unknown type.
    const Schedules& GetEventSchedules() const { return eventScheduleCache; }
    Schedules GetEventSchedules(std::int64_t type) const;
    // Those that start between the two.
    Schedules GetEventSchedules(Date rangeStart, Date rangeEnd) const;
    Schedules GetEventSchedules(std::int64_t type, Date rangeStart, Date rangeEnd) const;

    // Unlike with IsHappening the two ends don't count, and the device's time is taken in UTC.
    Schedules GetActiveEventSchedules() const { return GetActiveEventSchedulesFromList(eventScheduleCache); }
    Schedules GetActiveEventSchedules(std::int64_t type) const;
    Schedules GetActiveEventSchedulesFromList(const Schedules& schedules) const;

    // A forecast is worked out from a schedule that recurs, and not kept.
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
