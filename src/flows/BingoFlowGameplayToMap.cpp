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
#include "social/invite/SocialPrompts.h"
#include "store/offers/OfferFlows.h"
#include "tutorial/steps/BingoTutorialManager.h"

namespace bingo {
namespace {

Routine<> WaitForTutorial() {
    while (AppStateController::IsCurrentState("Map") &&
           (BingoService::Tutorial->TutorialActive() || BingoService::Tutorial->TutorialPending()))
        co_await NextStep();
}

Routine<> OfferSpareAndSpin() {
    const std::int64_t roomId = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
    if (AppStateController::IsCurrentState("Map"))
        co_await ShowSpareOfRoom(roomId);
    if (AppStateController::IsCurrentState("Map"))
        co_await ShowWheelOfRoom(roomId);
}

Routine<> AskForLikeAndInvitations() {
    if (AppStateController::IsCurrentState("Map"))
        co_await BingoFlowTools::WaitForPopup(BingoPopup::ShowPostGameplayLike());
    if (AppStateController::IsCurrentState("Map"))
        co_await BingoFlowTools::WaitForPopup(BingoPopup::ShowPostGameplayInvite());
}

Routine<> OfferNextRoom() {
    if (!AppStateController::IsCurrentState("Map"))
        co_return;  // between two popups, a quick finger has got to a lantern first
    const std::int64_t roomId = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID_NEXT, 0);
    const NodeState state = BingoSceneTools::GetNodeState(BingoService::User->GetProgress(), roomId);
    if (roomId <= 0 || state == NodeState::Disabled)
        co_return;
    co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowPreGameplay(roomId));
}

}  // namespace

// A line for each thing that can be due, in their order. Each ends when its popups are closed.
Routine<> BingoFlowGameplayToMap::Do() {
    BingoService::Analytics->FlushEvents();
    BingoService::Gifting->Controller.Refresh();
    if (!co_await BingoFlowTools::ShowMap())
        co_return;
    co_await WaitForTutorial();
    co_await BingoFlowTools::WaitForScreens();  // an error that has led here is read first
    co_await OfferSpareAndSpin();
    co_await ShowBankAfterMatch();
    co_await BingoFlowStoreAfterMatch().Do();
    co_await AskForLikeAndInvitations();
    co_await BingoFlowEventRefreshStatus().Do();
    if (HasLeftForEvent())
        co_return;
    co_await OfferNextRoom();
    BingoService::Fyber->EnableCacheDownload(!AppStateController::IsCurrentState("GamePlay"));
}

}  // namespace bingo
