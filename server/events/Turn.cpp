#include "server/events/Turn.h"

#include <algorithm>

namespace bingo {
namespace {

// The id of a turn is its event's id times this, plus the turn's number, which is always smaller: the
// calendar has fewer hours.
constexpr std::int64_t TurnsOfEvent = 100'000'000;

std::optional<Turn> GetTurn(const ServerEvent& event, std::int64_t number) {
    const std::int64_t eventId = event.Id * TurnsOfEvent + number;
    if (!event.Schedule)
        return number == 0 ? std::optional(Turn{event, eventId}) : std::nullopt;

    const EventScheduleDto& first = *event.Schedule;
    const TimeSpan step = GetNextOccurrenceStart(first).value() - first.startTime;
    if (number > (LastDate - first.endTime) / step)
        return std::nullopt;
    return Turn{event, eventId, first.startTime + step * number, first.endTime + step * number};
}

}  // namespace

std::optional<Turn> Turn::Find(const ServerContent& content, std::int64_t eventId) {
    const auto event = std::ranges::find(content.Events, eventId / TurnsOfEvent, &ServerEvent::Id);
    return event != content.Events.end() ? GetTurn(**event, eventId % TurnsOfEvent) : std::nullopt;
}

std::optional<Turn> Turn::At(const ServerEvent& event, Date now) {
    if (!event.Schedule)
        return GetTurn(event, 0);
    const std::optional<Occurrence> occurrence = GetActiveOccurrenceStartTime(*event.Schedule, now);
    const std::optional<Turn> turn = occurrence ? GetTurn(event, occurrence->OccurrencesAhead) : std::nullopt;
    return turn && now < turn->End ? turn : std::nullopt;  // the game treats the end as too late
}

BnEventPropertiesDto Turn::GetProperties() const {
    BnEventPropertiesDto properties = Event.Properties;
    if (Event.Schedule) {
        properties.StartTime = Start;
        properties.EndTime = End;
    }
    return properties;
}

}  // namespace bingo
