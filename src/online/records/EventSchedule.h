#pragma once
#include "foundation/Clock.h"
#include "online/request/Route.h"

namespace bingo {

// Recurring events of any game. For the events of bingo see BnEvent.h.

struct ScheduleRecurringUnit {
    static constexpr std::int32_t Seconds = 0, Day = 1, Week = 2, Month = 3;
};

// One occurrence of an event. Later ones are calculated from it.
struct EventScheduleDto {
    std::int64_t id = 0;
    std::int64_t eventType_id = 0;
    Text name;
    Date startTime;
    Date endTime;
    bool useServerTime = false;  // if false, the times are local
    std::int64_t reqs_itemTx_id = 0;
    Text bannerName;
    Text bannerGotoScreen;
    std::int64_t pushNotificationId = 0;
    Text meta;
    Text searchKey;
    bool isRecurring = false;
    std::int32_t recurrenceUnit = 0;      // a ScheduleRecurringUnit
    std::int64_t recurrenceInterval = 0;  // in units; ignored for months
    std::int64_t recurrenceCounter = 0;   // the number of this occurrence
    std::int64_t recurrencesMax = 0;      // the number of the last occurrence; -1: endless
};

struct GetEventSchedulesResponse {
    List<EventScheduleDto> eventSchedules;
};
struct GetEventSchedulesRequest {
    using Route = Get<"/getevts", GetEventSchedulesResponse>;
};
struct GetEventSchedulesNowAndNextRequest {
    using Route = Get<"/getevtsnn", GetEventSchedulesResponse>;
};

bool IsHappening(const EventScheduleDto& schedule, const Clock& clock);
List<EventScheduleDto> GetActiveEventSchedulesDtoFromList(const List<EventScheduleDto>& schedules,
                                                          const Clock& clock);

bool HasOccurrencesLeft(std::int64_t currentOccurrence, std::int64_t maxOccurrences);
std::optional<Date> GetNextOccurrenceStart(const EventScheduleDto& schedule);

struct Occurrence {
    Date Start;
    std::int64_t OccurrencesAhead = 0;  // counted from the one in the schedule
};
// Returns the occurrence at the given time; for a monthly schedule, perhaps the next one, so check Start.
std::optional<Occurrence> GetActiveOccurrenceStartTime(const EventScheduleDto& schedule, Date now);
std::optional<Occurrence> GetActiveOrNextOccurrenceStartTime(const EventScheduleDto& schedule, Date now);

// Adds months to a date. The last day of a month leads to the last day of the other month.
Date AddMonthsStickToEnd(Date date, std::int32_t months);
Date GetNextMonthSameDay(Date date);

}  // namespace bingo
