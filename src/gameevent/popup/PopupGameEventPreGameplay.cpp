#include "gameevent/popup/PopupGameEventPreGameplay.h"

#include "app/WorldStateKeys.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/panel/GameEventProgressPanel.h"
#include "gameevent/popup/EventNotices.h"
#include "match/MatchConfig.h"
#include "ui/Navigation.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(PopupGameEventPreGameplay, BASE(PopupBeforeMatch), ProgressPanel)

void PopupGameEventPreGameplay::Setup(std::int64_t eventId) {
    _event = BingoService::GameEvent->GetEvent(eventId);
    if (!_event)
        throw std::runtime_error("There is no event " + std::to_string(eventId));
}

void PopupGameEventPreGameplay::OnPush() {
    if (!_event)
        return;
    const int roomIndex = CurrentRoomIndex(*_event);
    ShowRoom(roomIndex < _event->EventProperties->TotalRooms ? roomIndex + 1 : 1,
             GetEventStarsForRoom(*_event, roomIndex), GetEventCharacterTeamForRoom(*_event, roomIndex));
    ObjectivePanel->InitEvent(*_event);
    ProgressPanel->Setup(*_event);
}

void PopupGameEventPreGameplay::OnCardSelectButton(int cardNumber) {
    if (!BingoService::Screen->PopScreen(*this))
        return;  // the popup is closing already
    if (IsEventExpired(*_event)) {
        ShowEventPopup<PopupGameEventExpired>(_event);
        return;
    }
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_CARD_NUMBER, cardNumber);
    BingoService::Navigation->PlayMatch({.HasPlayed = true,
                                         .MatchType = BnMatchType::MatchEvent,
                                         .RoomId = -1,
                                         .EventId = _event->EventId,
                                         .CardNumber = cardNumber,
                                         .CharacterTeam = Team().GetSelected(),
                                         .Progress = CurrentRoomIndex(*_event)});
}

// The player may already have opened the popup, by tapping the room right after joining.
void BingoPopup::ShowEventPreGameplay(std::int64_t eventId) {
    const auto* const shown = BingoService::Screen->GetScreen<PopupGameEventPreGameplay>();
    if (!shown || !shown->IsPushed())
        ShowEventPopup<PopupGameEventPreGameplay>(eventId);
}

}  // namespace bingo
