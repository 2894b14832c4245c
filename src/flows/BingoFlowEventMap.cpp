#include "flows/BingoFlowEventMap.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "flows/BingoFlowTools.h"
#include "gameevent/EventNewsFlows.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/map/BingoSceneMapEvent.h"
#include "gameevent/panel/GameEventLeaderboardPanel.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "gifting/service/ServiceGifting.h"
#include "match/BingoGame.h"
#include "rewards/streak/DailyRewardsController.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

using namespace BingoSceneEventTools;
using namespace GameEventHelper;

// Fades to the map of an event. If that can't be loaded, returns false and stays in the previous scene.
Routine<bool> ShowEventMap(GameEventPtr event) {
    const InteractionBlock block;
    // Request the names first: that drops the faces of the last leaderboard, and the map asks for new ones.
    // Don't wait for the names: the social network can be slow.
    if (BingoService::SocialUser->CurrentEventLeaderboardId != event->EventId)
        BingoFlowTools::StartRoutine(
            [event] {
                return BingoService::SocialUser->RequestEventLeaderboardUsers(event->EventId,
                                                                              event->EventLeaderboard);
            },
            BingoFlowTools::AfterError::Stay);
    Darkness darkness;
    co_await darkness.FadeOut();
    const Text& theme = event->EventProperties->ThemeKey;
    BingoSceneMapEvent& map = *BingoService::SceneMapEvent;
    const bool isThere = co_await BingoFlowTools::LoadAssets(
                             {GetChapterAssetName(theme), GetBackgroundAssetNameEvent(theme)}) &&
                         co_await map.DisplayEvent(event);
    if (isThere) {
        BingoFlowTools::EnterMap(BingoSceneMapEvent::SceneMapEvent, AppStateName::EventMap);
        map.Leaderboard->Setup(event);
    }
    co_await darkness.FadeIn();
    co_return isThere;
}

// Returns false if the player has left the map between two popups.
Routine<bool> ShowRewards(GameEventPtr event) {
    co_await DisplayProcessedEventRewards(event);
    co_await BingoFlowTools::WaitForScreens();  // sharing a reward may require linking an account
    co_return AppStateController::IsCurrentState(AppStateName::EventMap);
}

template <class Notice>
Routine<> ShowNoticeAndLeave(GameEventPtr event) {
    co_await BingoFlowTools::WaitForPopup(&ShowEventPopup<Notice>(event));
    if (!AppStateController::IsCurrentState(AppStateName::EventMap))
        co_return;
    BingoFlowTools::CloseScreens();  // a quick tap may have opened a room of the ended event
    BingoFlowTools::Start(BingoFlowEventMapToCampaignMap());
}

}  // namespace

struct BingoFlowCampaignMapToEventMap::Transition {
    Transition() { Set(true); }
    ~Transition() { Set(false); }
    static void Set(bool isUnderWay) {
        if (BingoService::WorldState)  // in case the transition outlives the services
            BingoService::WorldState->InsertEntry(WorldStateKeys::TRANSITIONING_TO_EVENT, isUnderWay);
    }
    const GameEventPtr Event = BingoService::GameEvent->CurrentActiveEvent();
};

BingoFlowCampaignMapToEventMap::BingoFlowCampaignMapToEventMap() {
    if (BingoService::GameEvent->CurrentActiveEvent() &&
        !BingoService::WorldState->GetEntry(WorldStateKeys::TRANSITIONING_TO_EVENT, false))
        _transition = std::make_shared<Transition>();
}

Routine<> BingoFlowCampaignMapToEventMap::Do() {
    const BingoFlowTools::Arrival arrival;
    std::shared_ptr<Transition> transition = std::move(_transition);
    if (!transition)
        co_return;
    const GameEventPtr event = transition->Event;
    if (!co_await ShowEventMap(event)) {
        BingoPopup::ShowError("Warning_Net_Asset");
        co_return;
    }
    transition.reset();

    if (!co_await ShowRewards(event))
        co_return;
    // Look the event up again: events are reloaded when the player returns to this device.
    const GameEventPtr now = BingoService::GameEvent->GetEvent(event->EventId);
    if (IsEventExpired(now ? *now : *event))
        co_await ShowNoticeAndLeave<PopupGameEventExpired>(event);
    else if (!now)  // it was finished on another device
        co_await ShowNoticeAndLeave<PopupGameEventCompleteFinal>(event);
    else if (IsEventEntered(*now))
        BingoPopup::ShowEventPreGameplay(now->EventId);
    else
        ShowEventPopup<PopupGameEventRules>(now);
}

Routine<> BingoFlowEventMapToCampaignMap::Do() {
    const BingoFlowTools::Arrival arrival;
    if (!co_await BingoFlowTools::ShowMap())
        co_return;
    BingoService::Analytics->TransitionToCampaignMapComplete();
    co_await ShowEventRewards();  // a sync may have brought them while the event's map was shown
    co_await BingoService::DailyRewards->StartDailyRewardsFlow();  // if the player left before the calendar
}

Routine<> BingoFlowEventGameplayToMap::Do() {
    const BingoFlowTools::Arrival arrival;
    BingoService::Analytics->FlushEvents();
    BingoService::Gifting->Controller.Refresh();
    BingoService::Fyber->EnableCacheDownload(true);
    const ServiceGameEvent& events = *BingoService::GameEvent;
    const GameEventPtr event = EventId ? events.GetEvent(EventId) : events.LastPlayedEvent();
    if (!event || !co_await ShowEventMap(event)) {
        co_await BingoFlowEventMapToCampaignMap().Do();
        if (event && AppStateController::IsCurrentState(AppStateName::Map))
            BingoPopup::ShowError("Warning_Net_Asset");
        co_return;
    }
    BingoService::ResourceFacade->Unload(GetBackgroundAssetNameEvent(event->EventProperties->ThemeKey));

    const bool isStillThere = co_await ShowRewards(event);
    if (IsEventComplete(*event) && IsTopDogEvent(*event))
        BingoService::Game->SendRequirement(BnRequirementType::GetTopDog, 1);
    if (!isStillThere)
        co_return;
    if (IsEventExpired(*event))
        co_await ShowNoticeAndLeave<PopupGameEventExpired>(event);
    else if (IsEventComplete(*event) && !CanEnterEvent(*event))
        co_await ShowNoticeAndLeave<PopupGameEventCompleteFinal>(event);
    else if (IsEventEntered(*event))
        BingoPopup::ShowEventPreGameplay(event->EventId);
}

}  // namespace bingo
