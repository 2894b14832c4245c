#include "map/PopupPreGameplay.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/BingoService.h"
#include "app/TutorialEvent.h"
#include "app/WorldStateKeys.h"
#include "player/CharacterTeam.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/User.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"

namespace bingo {

FIELDS(PopupPreGameplay, BASE(PopupBeforeMatch), CALL(OnClickedClose), Board)

void PopupPreGameplay::Init(std::int64_t roomId, PlayCallback callbackPlay,
                            std::function<void()> callbackClose) {
    _lastRoomId = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
    _callbackPlay = std::move(callbackPlay);
    _callbackClose = std::move(callbackClose);
    _progress = BingoService::User->GetProgress();
    RoomId = roomId;
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, RoomId);
}

void PopupPreGameplay::OnPush() {
    ShowRoom(RoomId, BingoService::Inventory->GetQuantity(InventoryTools::GetStarItemDefId(RoomId)),
             *BingoService::CharacterTeam);
    ObjectivePanel->InitRoom(RoomId);
    Board->Init(RoomId);

    AppStateController::EnterAppState(AppStateName::LevelSelect);
    BingoService::Analytics->TrackEvent("Screen", {{"screen_name", "PreGame_CardSelect"}, {"level", RoomId}});
}

std::optional<std::int64_t> PopupPreGameplay::GetEntryCost(int cardNumber) const {
    const auto cost = BingoService::InventoryTools->GetMatchCostFromTxProgram(RoomId, cardNumber);
    return cost ? -cost->outChangeQuantity : 0;
}

void PopupPreGameplay::OnCardSelectButton(int cardNumber) {
    if (!_callbackPlay)
        return;  // the cards are chosen already
    if (!BingoService::InventoryTools->HasMatchEntryFunds(RoomId, cardNumber)) {
        BingoPopup::ShowInsufficientFundsFromQuantity(*GetEntryCost(cardNumber));
        return;
    }
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_CARD_NUMBER, cardNumber);
    MatchConfig config{
        .HasPlayed = true, .RoomId = RoomId, .CardNumber = cardNumber, .CharacterTeam = Team().GetSelected()};
    if (RoomId > _progress)
        config.Progress = _progress;
    ObjectivePanel->HideItemCallout();
    CloseAndRun([play = std::exchange(_callbackPlay, {}), config] { play(config); });
}

void PopupPreGameplay::OnClickedClose() {
    AppStateController::RevertToPreviousState();
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, _lastRoomId);
    CloseAndRun(std::exchange(_callbackClose, {}));
}

void PopupPreGameplay::OnPop() {
    Board->Deinit();
    BingoService::EventBus->Send(OnTutorialEvent{"PreGameClosed"});
    PopupBeforeMatch::OnPop();
    RoomId = ROOM_ID_INVALID;
}

PopupPreGameplay& BingoPopup::ShowPreGameplay(std::int64_t roomId) {
    // Close the room that an earlier link has just opened.
    if (auto* const open = BingoService::Screen->GetScreen<PopupPreGameplay>(); open && open->IsPushed())
        open->OnBack();
    Blackboard& world = *BingoService::WorldState;
    if (roomId > 0)
        world.InsertEntry(WorldStateKeys::ROOM_ID_NEXT, roomId);
    const std::int64_t next = world.GetEntry(WorldStateKeys::ROOM_ID_NEXT, 0);
    const std::int64_t last = world.GetEntry(WorldStateKeys::ROOM_ID, 0);
    return Show<PopupPreGameplay>([&](PopupPreGameplay& popup) {
        popup.Init(next > 0 ? next : std::max<std::int64_t>(last, 1),
                   [](const MatchConfig& config) { BingoService::Navigation->PlayMatch(config); });
    });
}

}  // namespace bingo
