#include "app/AppStateController.h"

#include <utility>

#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/Events.h"

namespace bingo {

void AppStateController::EnterAppState(std::string appState) {
    if (appState == CurrentAppState)
        return;
    PreviousAppState = std::exchange(CurrentAppState, appState);
    BingoService::EventBus->Send(OnAppStateChanged{appState});
}

void AppStateController::RevertToPreviousState() {
    if (!PreviousAppState.empty())
        EnterAppState(PreviousAppState);
}

}  // namespace bingo
