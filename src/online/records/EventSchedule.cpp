#include "online/records/EventSchedule.h"

#include <algorithm>

#include "foundation/Calendar.h"
#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(EventScheduleDto, id, eventType_id, name, startTime, endTime, useServerTime, reqs_itemTx_id,
       bannerName, bannerGotoScreen, pushNotificationId, meta, searchKey, isRecurring, recurrenceUnit,
       recurrenceInterval, recurrenceCounter, recurrencesMax)
FIELDS(GetEventSchedulesResponse, eventSchedules)
FIELDS(GetEventSchedulesRequest)
FIELDS(GetEventSchedulesNowAndNextRequest)

namespace {

// Returns the time between occurrences: 0 without a valid interval, and for months, which differ in length.
TimeSpan GetStep(const EventScheduleDto& schedule) {
    TimeSpan unit{};
    if (schedule.recurrenceUnit == ScheduleRecurringUnit::Seconds)
        unit = std::chrono::seconds(1);
    else if (schedule.recurrenceUnit == ScheduleRecurringUnit::Day)
        unit = std::chrono::days(1);
    else if (schedule.recurrenceUnit == ScheduleRecurringUnit::Week)
        unit = std::chrono::weeks(1);
    const std::int64_t interval = schedule.recurrenceInterval;
    const bool isPossible =
        unit > TimeSpan::zero() && interval > 0 && interval <= (LastDate - FirstDate) / unit;
    return isPossible ? unit * interval : TimeSpan::zero();
}

std::int64_t CountMonths(Date from, Date to) {
    const auto first = ToCalendarDay(from), last = ToCalendarDay(to);
    return (last.year() / last.month() - first.year() / first.month()).count();
}

}  // namespace

bool IsHappening(const EventScheduleDto& schedule, const Clock& clock) {
    const Date now = schedule.useServerTime
                         ? clock.ServerNow()
                         : clock.UtcNow() + std::chrono::minutes(clock.LocalOffsetMinutes());
    return schedule.startTime <= now && now <= schedule.endTime;
}

List<EventScheduleDto> GetActiveEventSchedulesDtoFromList(const List<EventScheduleDto>& schedules,
                                                          const Clock& clock) {
    std::vector<EventScheduleDto> active;
    std::ranges::copy_if(schedules, std::back_inserter(active),
                         [&](const EventScheduleDto& schedule) { return IsHappening(schedule, clock); });
    return active;
}

bool HasOccurrencesLeft(std::int64_t currentOccurrence, std::int64_t maxOccurrences) {
    return maxOccurrences == -1 || currentOccurrence < maxOccurrences;
}

std::optional<Date> GetNextOccurrenceStart(const EventScheduleDto& schedule) {
    if (!HasOccurrencesLeft(schedule.recurrenceCounter, schedule.recurrencesMax))
        return {};
    if (schedule.recurrenceUnit == ScheduleRecurringUnit::Month)
        return GetNextMonthSameDay(schedule.startTime);
    const TimeSpan step = GetStep(schedule);
    return step > TimeSpan::zero() ? std::optional(schedule.startTime + step) : std::nullopt;
}

std::optional<Occurrence> GetActiveOccurrenceStartTime(const EventScheduleDto& schedule, Date now) {
    const auto occurrence = GetActiveOrNextOccurrenceStartTime(schedule, now);
    const bool isMonthly = schedule.recurrenceUnit == ScheduleRecurringUnit::Month;
    return isMonthly || (occurrence && occurrence->Start <= now) ? occurrence : std::nullopt;
}

std::optional<Occurrence> GetActiveOrNextOccurrenceStartTime(const EventScheduleDto& schedule, Date now) {
    if (schedule.startTime <= now && now <= schedule.endTime)
        return Occurrence{schedule.startTime};
    if (!GetNextOccurrenceStart(schedule))
        return {};
    if (now < schedule.startTime)
        return Occurrence{schedule.startTime};
    const bool isMonthly = schedule.recurrenceUnit == ScheduleRecurringUnit::Month;
    const TimeSpan step = GetStep(schedule);

    // Finds this month's occurrence or, if not monthly, the last one that has begun. Counts from the start of
    // the schedule: month by month, 30 January would become 28 February, then 31 March. Only the step to the
    // next occurrence, below, does that: after the event of 28 February it finds 31 March, but from 1 March
    // on, 30 March is found. Kept, as the services may use either date.
    Occurrence found;
    const TimeSpan duration = schedule.endTime - schedule.startTime;
    if (isMonthly) {
        const std::int64_t months = CountMonths(schedule.startTime, now);
        const auto toMonth = [&](std::int64_t ahead) {
            return Occurrence{AddMonthsStickToEnd(schedule.startTime, int(ahead)), ahead};
        };
        // The occurrence of the month before may last into this one.
        const Occurrence before = toMonth(std::max<std::int64_t>(months - 1, 0));
        found = now <= before.Start + duration ? before : toMonth(months);
    } else {
        found.OccurrencesAhead = (now - schedule.startTime) / step;
        found.Start = schedule.startTime + step * found.OccurrencesAhead;
    }
    if (found.Start + duration < now) {
        found.Start = isMonthly ? GetNextMonthSameDay(found.Start) : found.Start + step;
        ++found.OccurrencesAhead;
    }
    const std::int64_t last = schedule.recurrencesMax;
    const std::int64_t counter = std::max<std::int64_t>(schedule.recurrenceCounter, 0);
    return last == -1 || found.OccurrencesAhead <= last - counter ? std::optional(found) : std::nullopt;
}

Date AddMonthsStickToEnd(Date date, std::int32_t months) {
    using namespace std::chrono;
    const year_month_day day = ToCalendarDay(date);
    const year_month_day_last lastDay = (day.year() / day.month() + std::chrono::months(months)) / last;
    const bool isLastDay = day == day.year() / day.month() / last;
    const year_month_day result =
        lastDay.year() / lastDay.month() / (isLastDay ? lastDay.day() : std::min(day.day(), lastDay.day()));
    const TimeSpan time = date - UnixEpoch - sys_days(day).time_since_epoch();
    return UnixEpoch + (sys_days(result).time_since_epoch() + floor<seconds>(time));
}

Date GetNextMonthSameDay(Date date) {
    return AddMonthsStickToEnd(date, 1);
}

}  // namespace bingo
