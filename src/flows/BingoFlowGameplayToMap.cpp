#include "flows/BingoFlowGameplayToMap.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "collection/rescue/CollectionFlows.h"
#include "flows/BingoFlowTools.h"
#include "gameevent/EventNewsFlows.h"
#include "gifting/service/ServiceGifting.h"
#include "map/PopupPreGameplay.h"
#include "player/User.h"
#include "rewards/bank/BankedRewardFlows.h"
#include "rewards/streak/DailyRewardsController.h"
#include "social/invite/SocialPrompts.h"
#include "store/offers/OfferFlows.h"
#include "tutorial/steps/BingoTutorialManager.h"

namespace bingo {
namespace {

Routine<> WaitForTutorial() {
    while (AppStateController::IsCurrentState(AppStateName::Map) &&
           (BingoService::Tutorial->TutorialActive() || BingoService::Tutorial->TutorialPending()))
        co_await NextStep();
}

std::int64_t RoomPlayed() {
    return BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
}

Routine<> OfferSpare() {
    return ShowSpareOfRoom(RoomPlayed());
}

Routine<> OfferSpin() {
    return ShowWheelOfRoom(RoomPlayed());
}

Routine<> ShowStore() {
    if (co_await BingoFlowStoreAfterMatch().Do())
        co_await BingoFlowBankedRewardRedeem().Do();
    else  // the jar can wait for a match after which nothing else is for sale
        co_await ShowBankAfterMatch();
}

Routine<> AskForLike() {
    return BingoFlowTools::WaitForPopup(BingoPopup::ShowPostGameplayLike());
}

Routine<> AskForInvitations() {
    return BingoFlowTools::WaitForPopup(BingoPopup::ShowPostGameplayInvite());
}

Routine<> TellOfEvents() {
    co_await BingoFlowEventRefreshStatus().Do();
}

Routine<> ShowCalendar() {  // on a new day, or when he has gone into the match before it could come
    return BingoService::DailyRewards->StartDailyRewardsFlow();
}

Routine<> OfferNextRoom() {
    const std::int64_t roomId = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID_NEXT, 0);
    const NodeState state = BingoSceneTools::GetNodeState(BingoService::User->GetProgress(), roomId);
    if (roomId > 0 && state != NodeState::Disabled)
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowPreGameplay(roomId));
}

// Each begins on the bare map, and ends when its popups are closed.
constexpr Routine<> (*WhatIsDue[])() = {WaitForTutorial, OfferSpare,   OfferSpin,
                                        ShowStore,       AskForLike,   AskForInvitations,
                                        TellOfEvents,    ShowCalendar, OfferNextRoom};

}  // namespace

Routine<> BingoFlowGameplayToMap::Do() {
    BingoService::Analytics->FlushEvents();
    BingoService::Gifting->Controller.Refresh();
    const BingoFlowTools::Arrival arrival;
    if (!co_await BingoFlowTools::ShowMap())
        co_return;
    for (const auto step : WhatIsDue) {
        co_await BingoFlowTools::WaitForScreens();
        if (!AppStateController::IsCurrentState(AppStateName::Map) || HasLeftForEvent())
            co_return;  // between two popups, a quick finger has got to a lantern first
        co_await step();
    }
    BingoService::Fyber->EnableCacheDownload(!AppStateController::IsCurrentState(AppStateName::GamePlay));
}

}  // namespace bingo
