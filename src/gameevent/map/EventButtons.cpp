#include "gameevent/map/EventButtons.h"

#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/map/BingoSceneMapEvent.h"
#include "gameevent/map/MapSceneEvent.h"
#include "gameevent/popup/EventNotices.h"
#include "player/IBingoInventory.h"
#include "ui/EverySecond.h"
#include "ui/Navigation.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(BtnOpenEventMap, CALL(Open), PanelContent, LabelEventName, LabelTimeRemaining)
FIELDS(BtnOpenStoryMap, CALL(Open), PanelTime, LabelTimeRemaining)

// --- To the event ---

void BtnOpenEventMap::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnInventoryUpdated>(),
             {this, &BtnOpenEventMap::Follow<OnInventoryUpdated>});
    ListenTo(BingoService::EventBus->Of<OnGameEventsUpdated>(),
             {this, &BtnOpenEventMap::Follow<OnGameEventsUpdated>});
    ListenTo(BingoService::EventBus->Of<OnLanguageSelected>(),
             {this, &BtnOpenEventMap::Follow<OnLanguageSelected>});
    UpdateAccess();
}

void BtnOpenEventMap::UpdateAccess() {
    const bool hasAccess = BingoService::Inventory->GetQuantity(BnItemDefId::AccessGameEvents) > 0;
    _event = hasAccess ? BingoService::GameEvent->CurrentActiveEvent() : nullptr;
    PanelContent->SetActive(bool(_event));
    if (!_event)
        return;
    LabelEventName->Caption = GetEventName(*_event);
    EverySecond::Call(*PanelContent, [this] { UpdateTimeLeft(); });
}

void BtnOpenEventMap::UpdateTimeLeft() {
    if (!_event)
        return;
    if (HasTimeRunOut(*_event)) {
        LabelTimeRemaining->Caption = "";
        _event = nullptr;
        return;
    }
    const std::optional<TimeSpan> left = GetEventTimeLeft(*_event);
    LabelTimeRemaining->Caption =
        left ? _timeText.Describe(*left, "GE_MapButton_TimeLeft") : _timeText.Localize("GE_MapButton_Ready");
}

void BtnOpenEventMap::Open() {
    if (!_event)
        return;
    if (!HasTimeRunOut(*_event))
        return BingoService::Navigation->GoToEventMap();
    PanelContent->SetActive(false);
    ShowEventPopup<PopupGameEventExpired>(std::exchange(_event, nullptr));
}

// --- Back ---

// Returns the text for the time that the event on the map has left. After its last match, it may no longer be
// the current event.
std::string_view BtnOpenStoryMap::DescribeTime(const GameEventPtr& event) {
    if (!event)
        return "";
    if (HasTimeRunOut(*event))
        return _timeText.Localize("GE_MapButton_Expired");
    if (const std::optional<TimeSpan> left = GetEventTimeLeft(*event))
        return _timeText.Describe(*left, "GE_MapButton_TimeLeft");
    if (IsEventComplete(*event))
        return _timeText.Localize("GE_MapButton_Complete");
    return "";
}

void BtnOpenStoryMap::OnEnabled() {
    EverySecond::Call(Object(), [this] {
        LabelTimeRemaining->Caption = DescribeTime(BingoService::SceneMapEvent->Scene->CurrentEvent());
        PanelTime->SetActive(!LabelTimeRemaining->Caption.empty());
    });
}

void BtnOpenStoryMap::Open() {
    BingoService::Navigation->GoToStoryMap();
}

}  // namespace bingo
