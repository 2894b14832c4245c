#include "online/records/EventSchedule.h"

#include <gtest/gtest.h>

#include "foundation/fields/Convert.h"

namespace bingo {

Date At(std::string_view text) {
    Date date;
    EXPECT_TRUE(DateFromText(text, date)) << text;
    return date;
}

TEST(EventSchedule, AddingMonthsKeepsTheLastDay) {
    const struct {
        const char* From;
        int Months;
        const char* To;
    } cases[] = {
        {"2021-01-31", 1, "2021-02-28"},
        {"2024-01-31", 1, "2024-02-29"},
        {"2021-02-28", 1, "2021-03-31"},
        {"2021-01-30", 1, "2021-02-28"},
        {"2021-04-30", 1, "2021-05-31"},
        {"2020-11-15", 1, "2020-12-15"},
        {"2020-12-15", 1, "2021-01-15"},
        {"2020-02-29", 12, "2021-02-28"},
        {"2020-03-05", 22, "2022-01-05"},
        {"2021-01-05", -1, "2020-12-05"},
        {"2021-01-05T10:15:30.75Z", 1, "2021-02-05T10:15:30Z"},
    };
    for (const auto& [from, months, to] : cases)
        EXPECT_EQ(DateToText(AddMonthsStickToEnd(At(from), months)), DateToText(At(to))) << from;
}

// An event from a Monday to a Tuesday, and the time of the query. "+3" is the third occurrence after it.
TEST(EventSchedule, FindsTheCurrentOrNextOccurrence) {
    constexpr auto Second = ScheduleRecurringUnit::Seconds, Day = ScheduleRecurringUnit::Day,
                   Week = ScheduleRecurringUnit::Week, Month = ScheduleRecurringUnit::Month;
    const struct {
        const char* Name;
        std::int32_t Unit;
        std::int64_t Interval, Max;
        const char* Now;
        const char* Next;
    } cases[] = {
        {"now", Week, 1, 0, "2021-03-02T12:00", "2021-03-01T10:00 +0"},
        {"over for good", Week, 1, 0, "2021-03-02T12:01", "none"},
        {"the next week", Week, 1, -1, "2021-03-03T00:00", "2021-03-08T10:00 +1"},
        {"the third week", Week, 1, 3, "2021-03-22T11:00", "2021-03-22T10:00 +3"},
        {"all weeks are over", Week, 1, 3, "2021-03-25T11:00", "none"},
        {"every tenth day", Day, 10, -1, "2021-03-05T00:00", "2021-03-11T10:00 +1"},
        {"every two days in seconds", Second, 172800, -1, "2021-03-05T10:00", "2021-03-05T10:00 +2"},
        {"a month, whatever the interval", Month, 2, -1, "2021-03-05T00:00", "2021-04-01T10:00 +1"},
        {"after some months", Month, 1, -1, "2022-01-20T00:00", "2022-02-01T10:00 +11"},
        {"all months are over", Month, 1, 2, "2021-06-01T11:00", "none"},
        {"before the first time", Week, 1, -1, "2021-01-01T00:00", "2021-03-01T10:00 +0"},
        {"months before the first time", Month, 1, -1, "2020-01-01T00:00", "2021-03-01T10:00 +0"},
        {"a huge limit", Week, 1, INT64_MAX, "2021-03-09T00:00", "2021-03-08T10:00 +1"},
        {"no interval", Week, 0, -1, "2021-03-05T00:00", "none"},
        {"backwards", Day, -1, -1, "2021-03-05T00:00", "none"},
        {"longer than time", Second, INT64_MAX, -1, "2021-03-05T00:00", "none"},
        {"early, but no series", Week, 1, 0, "2021-01-01T00:00", "none"},
        {"early, but no such unit", 7, 1, -1, "2021-01-01T00:00", "none"},
        {"no such unit", 7, 1, -1, "2021-03-05T00:00", "none"},
    };
    for (const auto& [name, unit, interval, max, now, next] : cases) {
        const EventScheduleDto schedule{.startTime = At("2021-03-01T10:00"),
                                        .endTime = At("2021-03-02T12:00"),
                                        .recurrenceUnit = unit,
                                        .recurrenceInterval = interval,
                                        .recurrencesMax = max};
        const auto found = GetActiveOrNextOccurrenceStartTime(schedule, At(now));
        EXPECT_EQ(
            found ? DateToText(found->Start).substr(0, 16) + " +" + std::to_string(found->OccurrencesAhead)
                  : "none",
            next)
            << name;

        const bool isActive = found && found->Start <= At(now);
        EXPECT_EQ(GetActiveOccurrenceStartTime(schedule, At(now)).has_value(),
                  isActive || (found && unit == Month))
            << name;
    }
}

TEST(EventSchedule, OccurrencesMayLastIntoTheNextMonth) {
    const EventScheduleDto schedule{.startTime = At("2021-01-28"),
                                    .endTime = At("2021-02-03"),
                                    .recurrenceUnit = ScheduleRecurringUnit::Month,
                                    .recurrenceCounter = INT64_MIN,
                                    .recurrencesMax = 5};
    for (const auto& [now, start, ahead] :
         {std::tuple{"2021-04-02", "2021-03-28", 2}, {"2021-04-05", "2021-04-28", 3}}) {
        const auto found = GetActiveOrNextOccurrenceStartTime(schedule, At(now));
        ASSERT_TRUE(found);
        EXPECT_EQ(found->Start, At(start));
        EXPECT_EQ(found->OccurrencesAhead, ahead);
    }
}

TEST(EventSchedule, EndsAfterTheLastOccurrence) {
    EventScheduleDto schedule{.startTime = At("2021-01-31"), .recurrenceUnit = ScheduleRecurringUnit::Month};
    schedule.recurrenceCounter = schedule.recurrencesMax = 5;
    EXPECT_FALSE(GetNextOccurrenceStart(schedule));
    schedule.recurrencesMax = -1;
    EXPECT_EQ(GetNextOccurrenceStart(schedule), At("2021-02-28"));
    schedule.recurrenceUnit = ScheduleRecurringUnit::Day;
    EXPECT_FALSE(GetNextOccurrenceStart(schedule));  // without an interval
}

TEST(EventSchedule, UsesServerOrLocalTime) {
    Clock clock;
    clock.SetUtcNow(At("2021-03-01T12:00"));
    clock.SetLocalOffsetMinutes(-120);
    const List<EventScheduleDto> schedules{
        {.name = "server",
         .startTime = At("2021-03-01T11:00"),
         .endTime = At("2021-03-01T12:00"),
         .useServerTime = true},
        {.name = "player", .startTime = At("2021-03-01T10:00"), .endTime = At("2021-03-01T11:00")},
        {.name = "neither", .startTime = At("2021-03-01T11:00"), .endTime = At("2021-03-01T12:00")}};
    const auto active = GetActiveEventSchedulesDtoFromList(schedules, clock);
    ASSERT_EQ(active.size(), 2u);
    EXPECT_EQ(active[0].name + active[1].name, "serverplayer");
}

}  // namespace bingo
