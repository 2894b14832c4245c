#pragma once
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "main/GameTest.h"

namespace bingo {

// The game on the story map, with an event made for the test: a race of five rooms with an hour left.
class EventScreensTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS;

    EventScreensTest() {
        Start({.Progress = 9, .Items = {{Diamonds, 50}}});
        Properties.StartTime = Time.UtcNow();
        Properties.EndTime = Time.UtcNow() + std::chrono::hours(1);
    }

    // Makes the event, as it is now, the only active one.
    GameEventPtr Publish() {
        BingoService::GameEvent->UpdateAllEventsCache({{Event()}});
        return BingoService::GameEvent->GetEvent(Id);
    }
    BnEventDto Event() const {
        return {.EventId = Id,
                .EventProperties = std::make_shared<BnEventPropertiesDto>(Properties),
                .EventInstance = Instance ? std::make_shared<BnEventInstanceDto>(*Instance) : nullptr,
                .EventRewards = std::make_shared<BnEventRewardsDto>(Paid),
                .EventLeaderboard = std::make_shared<BnEventLeaderboardDto>(Board)};
    }

    static constexpr std::int64_t Id = 77;
    BnEventPropertiesDto Properties{.Name = "Race", .LocKey = "Race", .TotalRooms = 5};
    std::optional<BnEventInstanceDto> Instance;
    BnEventRewardsDto Paid;
    BnEventLeaderboardDto Board;
};

}  // namespace bingo
