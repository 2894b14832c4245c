#include "app/BingoService.h"

#include <gmock/gmock.h>

#include "app/EventBus.h"
#include "app/Events.h"

namespace bingo {

TEST(BingoService, EmptySlotThrowsWithItsName) {
    EXPECT_FALSE(BingoService::EventBus);
    EXPECT_THAT([] { BingoService::EventBus->Send(OnInventoryUpdated()); },
                testing::ThrowsMessage<std::logic_error>(testing::HasSubstr("EventBus")));
}

TEST(BingoService, SlotIsFilledWhileTheServiceLives) {
    {
        Registered<EventBus> bus{BingoService::EventBus};
        EXPECT_EQ(&*BingoService::EventBus, &*bus);
    }
    EXPECT_FALSE(BingoService::EventBus);
}

TEST(BingoService, FailedConstructorIsNamed) {
    struct Broken {
        Broken() { throw std::runtime_error("the disk is full"); }
    };
    ServiceSlot<Broken> slot("Preferences");
    EXPECT_THAT([&] { Registered<Broken>{slot}; },
                testing::ThrowsMessage<std::runtime_error>("no Preferences: the disk is full"));
}

}  // namespace bingo
