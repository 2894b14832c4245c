#pragma once
#include "app/EventBus.h"
#include "app/Events.h"

namespace bingo {

// A report of what happened, as a BnRequirementType, for the daily challenge and the statistics of social
// platforms. They listen for OnRequirementAdd.
struct RequirementEvent {
    static void Send(const EventBus& bus, std::string_view requirement, std::int64_t quantity) {
        if (quantity > 0)
            bus.Send(OnRequirementAdd{requirement, quantity});
    }
};

}  // namespace bingo
