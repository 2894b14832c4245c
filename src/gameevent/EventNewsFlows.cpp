#include "gameevent/EventNewsFlows.h"

#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "player/IBingoInventory.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

using namespace BingoSceneEventTools;

// Returns whether news can be shown now. Between two popups, a quick tap may have led elsewhere.
bool CanShowNews() {
    return BingoService::Inventory->HasQuantity(BnItemDefId::AccessGameEvents, 1) &&
           AppStateController::IsCurrentState(AppStateName::Map) && !HasLeftForEvent();
}

template <class Notice>
Routine<> ShowNotice(GameEventPtr event) {
    co_await BingoFlowTools::WaitForScreens();
    if (CanShowNews())
        co_await BingoFlowTools::WaitForPopup(&ShowEventPopup<Notice>(event));
}

// Returns the event played last if it has expired.
GameEventPtr FindEndedEvent() {
    const GameEventPtr played = BingoService::GameEvent->LastPlayedEvent();
    return played && GameEventHelper::IsEventExpired(*played) ? played : nullptr;
}

bool HasLostLead(const BnEventDto& event) {
    return !GameEventHelper::IsEventEntered(event) && GameEventHelper::IsEventRankLost(event);
}

Routine<> ShowRankLost(GameEventPtr event) {
    if (!CanShowNews())
        co_return;
    BingoPopup::WaitingPopup waiting("Popup_Waiting_EventLeaderboard");
    co_await BingoService::SocialUser->RequestEventLeaderboardUsers(event->EventId, event->EventLeaderboard);
    waiting.Close();
    co_await ShowNotice<PopupGameEventRankLost>(event);
}

}  // namespace

Routine<> ShowEventRewards() {
    ServiceGameEvent::Events events = BingoService::GameEvent->ExpiredEvents();
    events.push_back(BingoService::GameEvent->CurrentActiveEvent());
    for (const GameEventPtr& event : events) {
        co_await BingoFlowTools::WaitForScreens();  // the player may have opened one, or be sharing a reward
        if (CanShowNews())
            co_await DisplayProcessedEventRewards(event);
    }
}

// The server usually lists an ended event only once, so an event that ended while the game was off must be
// shown now.
Routine<> BingoFlowEventLoginToMap::Do() {
    if (const GameEventPtr ended = FindEndedEvent();
        ended && !GameEventHelper::HasProcessedEventRewards(*ended))
        co_await ShowNotice<PopupGameEventExpired>(ended);
    co_await ShowEventRewards();
    if (const GameEventPtr event = BingoService::GameEvent->CurrentActiveEvent(); event && CanShowNews())
        co_await (HasLostLead(*event) ? ShowRankLost(event) : ShowNotice<PopupGameEventInterstitial>(event));
}

Routine<> ShowEndedEvents() {
    if (const GameEventPtr ended = FindEndedEvent())
        co_await ShowNotice<PopupGameEventExpired>(ended);
    co_await ShowEventRewards();
}

Routine<> BingoFlowEventRefreshStatus::Do() {
    co_await ShowEndedEvents();
    if (const GameEventPtr event = BingoService::GameEvent->CurrentActiveEvent();
        event && HasLostLead(*event))
        co_await ShowRankLost(event);
}

bool HasLeftForEvent() {
    return BingoService::WorldState->GetEntry(WorldStateKeys::TRANSITIONING_TO_EVENT, false) ||
           AppStateController::IsCurrentState(AppStateName::EventMap);
}

}  // namespace bingo
