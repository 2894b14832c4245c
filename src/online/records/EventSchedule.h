#pragma once
#include "foundation/Clock.h"
#include "online/request/Route.h"

namespace bingo {

// Events that take place again and again. Those of bingo are in BnEvent.h.

struct ScheduleRecurringUnit {
    static constexpr std::int32_t Seconds = 0, Day = 1, Week = 2, Month = 3;
};

// One time that it takes place. The others follow from it.
struct EventScheduleDto {
    std::int64_t id = 0;
    std::int64_t eventType_id = 0;
    Text name;
    Date startTime;
    Date endTime;
    bool useServerTime = false;  // else the times are those of the player's own clock
    std::int64_t reqs_itemTx_id = 0;
    Text bannerName;
    Text bannerGotoScreen;
    std::int64_t pushNotificationId = 0;
    Text meta;
    Text searchKey;
    bool isRecurring = false;
    std::int32_t recurrenceUnit = 0;      // a ScheduleRecurringUnit
    std::int64_t recurrenceInterval = 0;  // in units; months always come one by one
    std::int64_t recurrenceCounter = 0;   // of this time, among all
    std::int64_t recurrencesMax = 0;      // the last one; -1: there is none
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
    std::int64_t OccurrencesAhead = 0;  // of the one that the schedule names
};
// What lasts at that moment; of a monthly schedule the next one too.
std::optional<Occurrence> GetActiveOccurrenceStartTime(const EventScheduleDto& schedule, Date now);
std::optional<Occurrence> GetActiveOrNextOccurrenceStartTime(const EventScheduleDto& schedule, Date now);

// The last day of a month leads to the last day of the other.
Date AddMonthsStickToEnd(Date date, std::int32_t months);
Date GetNextMonthSameDay(Date date);

}  // namespace bingo
