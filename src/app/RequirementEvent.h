#pragma once
#include "app/EventBus.h"
#include "app/Events.h"

namespace bingo {

// Counts what the player does, by a BnRequirementType, for the daily challenge and the statistics of social
// platforms. They hear it as OnRequirementAdd.
struct RequirementEvent {
    static void Send(const EventBus& bus, std::string_view requirement, std::int64_t quantity) {
        if (quantity > 0)
            bus.Send(OnRequirementAdd{requirement, quantity});
    }
};

}  // namespace bingo
