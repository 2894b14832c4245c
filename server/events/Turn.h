#pragma once
#include "server/events/EventContent.h"

namespace bingo {

// One occurrence of a timed event, which the game calls an event. An event without a schedule has a single
// turn, which has always begun and never ends.
struct Turn {
    const ServerEvent& Event;
    std::int64_t EventId = 0;
    Date Start = FirstDate, End = LastDate;

    static std::optional<Turn> Find(const ServerContent& content, std::int64_t eventId);  // even a past one
    static std::optional<Turn> At(const ServerEvent& event, Date now);

    BnEventPropertiesDto GetProperties() const;
};

}  // namespace bingo
