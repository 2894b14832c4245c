#include "map/PopupPreGameplay.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoScene.h"
#include "player/CharacterTeam.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"

namespace bingo {

FIELDS(CardSelectButton, CardNumber, LabelEntryCost)
FIELDS(PopupPreGameplay, BASE(Popup), CALL(OnClickedClose), CALL(HandleShowOverview), LabelTitle, Board,
       TrophyPanel, ObjectivePanel, PanelContentOverview, PanelContentTeam, CharacterController,
       SelectionController, CardSelectButtonGrid, CardSelectButtons)

void CardSelectButton::Init(bool isActive, std::function<void(int)> onSelectCallback,
                            std::int64_t entryCost) {
    Object().SetActive(isActive);
    _onSelectCallback = std::move(onSelectCallback);
    LabelEntryCost->Caption = std::to_string(entryCost);
}

void CardSelectButton::OnClick() {
    if (_onSelectCallback)
        _onSelectCallback(CardNumber);
}

void PopupPreGameplay::Init(std::int64_t roomId, PlayCallback callbackPlay,
                            std::function<void()> callbackClose) {
    _lastRoomId = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
    _callbackPlay = std::move(callbackPlay);
    _callbackClose = std::move(callbackClose);
    RoomId = roomId;
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, RoomId);
}

void PopupPreGameplay::OnPush() {
    LabelTitle->Caption = BingoService::Localization->Get("Level", {{"[level]", RoomId}});
    HandleShowOverview();
    ObjectivePanel->InitRoom(RoomId);
    TrophyPanel->SetRatingStatic(
        BingoService::Inventory->GetQuantity(InventoryTools::GetStarItemDefId(RoomId)));
    ShowCardSelectButtons();
    Board->Init(RoomId);

    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_SCREEN, "PreLevelPlay_ChooseCards");
    AppStateController::EnterAppState("LevelSelect");
    BingoService::Analytics->TrackEvent("Screen", {{"screen_name", "PreGame_CardSelect"}, {"level", RoomId}});
}

void PopupPreGameplay::ShowCardSelectButtons() {
    const bool isLarge = BingoService::Scene->IsFourCard();
    for (const Ref<CardSelectButton>& button : CardSelectButtons) {
        const auto cost = BingoService::InventoryTools->GetMatchCostFromTxProgram(RoomId, button->CardNumber);
        const bool isForOtherScreens =
            button == (isLarge ? CardSelectButtons.front() : CardSelectButtons.back());
        button->Init(
            !isForOtherScreens, [this](int cardNumber) { OnCardSelectButton(cardNumber); },
            cost ? -cost->outChangeQuantity : 0);
    }
    CardSelectButtonGrid->Reposition();
}

void PopupPreGameplay::HandleCharacterAvatarSelected(int slotIndex) {
    PanelContentOverview->SetActive(false);
    PanelContentTeam->SetActive(true);
    SelectionController->Init(*BingoService::CharacterTeam, slotIndex);
}

void PopupPreGameplay::HandleShowOverview() {
    PanelContentOverview->SetActive(true);
    PanelContentTeam->SetActive(false);
    CharacterController->Init(*BingoService::CharacterTeam,
                              [this](int slotIndex) { HandleCharacterAvatarSelected(slotIndex); });
}

void PopupPreGameplay::OnCardSelectButton(int cardNumber) {
    if (!_callbackPlay)
        return;  // the cards are chosen already
    if (!BingoService::InventoryTools->HasMatchEntryFunds(RoomId, cardNumber)) {
        const auto cost = BingoService::InventoryTools->GetMatchCostFromTxProgram(RoomId, cardNumber);
        BingoPopup::ShowInsufficientFundsFromQuantity(cost ? -cost->outChangeQuantity : 0);
        return;
    }
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_CARD_NUMBER, cardNumber);
    const MatchConfig config{.HasPlayed = true,
                             .RoomId = RoomId,
                             .CardNumber = cardNumber,
                             .CharacterTeam = BingoService::CharacterTeam->GetSelected()};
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
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_ROOMID, 0);
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_SCREEN, "");
    RoomId = ROOM_ID_INVALID;
}

PopupPreGameplay& BingoPopup::ShowPreGameplay(std::int64_t roomId) {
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
