#include "app/AppStateController.h"

#include <gtest/gtest.h>

#include "app/AppInput.h"
#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/Events.h"

namespace bingo {

TEST(AppStateController, SendsEachChangeAndReverts) {
    Registered<EventBus> bus{BingoService::EventBus};
    std::string entered;
    const auto onChanged = [&](const OnAppStateChanged& change) { entered += change.AppState + " "; };
    bus->AddListener<OnAppStateChanged>(&onChanged);

    AppStateController::RevertToPreviousState();
    AppStateController::EnterAppState(AppStateName::Map);
    AppStateController::EnterAppState(AppStateName::Map);
    AppStateController::EnterAppState(AppStateName::LevelSelect);
    AppStateController::RevertToPreviousState();
    EXPECT_EQ(entered, "Map LevelSelect Map ");
    EXPECT_EQ(AppStateController::PreviousAppState, "LevelSelect");
    EXPECT_TRUE(AppStateController::IsCurrentState(AppStateName::Map));
    EXPECT_FALSE(AppStateController::IsCurrentState(""));
}

TEST(AppInput, StampIsFreshFromTheNextFrameOn) {
    Clock clock;
    std::int64_t frame = 0;
    AppInput::InitFrame(frame);
    EXPECT_FALSE(AppInput::IsFresh(clock, frame));
    frame = AppInput::GetFrame(clock);
    EXPECT_FALSE(AppInput::IsFresh(clock, frame));
    ++clock.FrameCount;
    EXPECT_TRUE(AppInput::IsFresh(clock, frame));
}

}  // namespace bingo
