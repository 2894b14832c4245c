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

TEST(BingoService, SlotIsFilledAsLongAsTheServiceLives) {
    {
        Registered<EventBus> bus{BingoService::EventBus};
        EXPECT_EQ(&*BingoService::EventBus, &*bus);
    }
    EXPECT_FALSE(BingoService::EventBus);
}

}  // namespace bingo
