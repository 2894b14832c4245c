#include "online/spare/EventScheduleClient.h"

#include <algorithm>

#include "online/clients/HealthcheckClient.h"
#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

using Schedules = EventScheduleClient::Schedules;

Schedules Select(const Schedules& schedules, const EventScheduleClient::Selector& isWanted) {
    std::vector<EventScheduleDto> selected;
    std::ranges::copy_if(schedules, std::back_inserter(selected), isWanted);
    return selected;
}

Schedules StartingBetween(const Schedules& schedules, Date from, Date to) {
    return Select(schedules, [&](const auto& each) { return from < each.startTime && each.startTime < to; });
}

EventScheduleDto CreateForecast(EventScheduleDto schedule, const Occurrence& occurrence) {
    schedule.recurrenceCounter += occurrence.OccurrencesAhead;
    schedule.endTime = occurrence.Start + (schedule.endTime - schedule.startTime);
    schedule.startTime = occurrence.Start;
    const std::string date = DateToText(occurrence.Start);
    schedule.searchKey = date.substr(0, 4) + date.substr(5, 2);  // year and month
    return schedule;
}

}  // namespace

template <class Request>
ServiceRequest<GetEventSchedulesResponse> EventScheduleClient::Fetch() {
    return _factory.Call<Request>().WithSuccessHandler(
        _life.Tie([this](const GetEventSchedulesResponse& response) { CacheEventScheduleData(response); }));
}

ServiceRequest<GetEventSchedulesResponse> EventScheduleClient::GetEventSchedulesFromServer() {
    LogInfo("EventScheduleClient::GetEventSchedules");
    return Fetch<GetEventSchedulesRequest>();
}

ServiceRequest<GetEventSchedulesResponse> EventScheduleClient::GetEventSchedulesNowAndNextFromServer() {
    LogInfo("EventScheduleClient::GetEventSchedulesNowAndNextFromServer");
    return Fetch<GetEventSchedulesNowAndNextRequest>();
}

void EventScheduleClient::CacheEventScheduleData(const GetEventSchedulesResponse& response) {
    eventScheduleCache = std::vector<EventScheduleDto>(response.eventSchedules);  // empty rather than absent
    BuildLookupTables();
}

void EventScheduleClient::BuildLookupTables() {
    eventsByTypeMap.clear();
    eventsBySearchKeyMap.clear();
    for (const EventScheduleDto& schedule : eventScheduleCache) {
        eventsByTypeMap[schedule.eventType_id].push_back(schedule);
        if (!schedule.searchKey.IsAbsent())
            eventsBySearchKeyMap[schedule.searchKey].push_back(schedule);
    }
}

Schedules EventScheduleClient::GetEventSchedules(std::int64_t type) const {
    const Schedules* const schedules = eventsByTypeMap.Find(type);
    return schedules ? *schedules : Schedules();
}

Schedules EventScheduleClient::GetEventSchedules(Date rangeStart, Date rangeEnd) const {
    return StartingBetween(eventScheduleCache, rangeStart, rangeEnd);
}

Schedules EventScheduleClient::GetEventSchedules(std::int64_t type, Date rangeStart, Date rangeEnd) const {
    return StartingBetween(GetEventSchedules(type), rangeStart, rangeEnd);
}

Schedules EventScheduleClient::GetActiveEventSchedules(std::int64_t type) const {
    return GetActiveEventSchedulesFromList(GetEventSchedules(type));
}

Schedules EventScheduleClient::GetActiveEventSchedulesFromList(const Schedules& schedules) const {
    const std::optional<Date> serverTime = _health.ProjectedServerTime();
    return Select(schedules, [&](const EventScheduleDto& schedule) {
        if (!serverTime)
            return false;
        const Date now = schedule.useServerTime ? *serverTime : _clock.UtcNow();
        return schedule.startTime < now && now < schedule.endTime;
    });
}

std::optional<EventScheduleDto> EventScheduleClient::GetActiveOrNextSchedule(const Selector& selector,
                                                                             bool allowForecast) const {
    const std::optional<Date> now = _health.ProjectedServerTime();
    if (!now)
        return std::nullopt;

    const Schedules selected = Select(eventScheduleCache, selector);
    const Schedules notOver = Select(selected, [&](const auto& schedule) { return schedule.endTime > *now; });
    if (!notOver.empty())
        return *std::ranges::min_element(notOver, {}, &EventScheduleDto::startTime);

    const auto recurring = std::ranges::find_if(selected, &EventScheduleDto::isRecurring);
    if (!allowForecast || recurring == selected.end())
        return std::nullopt;
    const std::optional<Occurrence> occurrence = GetActiveOrNextOccurrenceStartTime(*recurring, *now);
    return occurrence ? std::optional(CreateForecast(*recurring, *occurrence)) : std::nullopt;
}

std::optional<EventScheduleDto> EventScheduleClient::GetNextOccurrence(const EventScheduleDto& schedule) {
    const std::optional<Date> start = GetNextOccurrenceStart(schedule);
    return start ? std::optional(CreateForecast(schedule, {*start, 1})) : std::nullopt;
}

}  // namespace bingo
