#include "flows/BingoFlowLoginToMap.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/BingoFirebase.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "collection/rescue/CollectionFlows.h"
#include "flows/BingoFlowDeepLink.h"
#include "flows/BingoFlowTools.h"
#include "flows/JumpToManager.h"
#include "gameevent/EventNewsFlows.h"
#include "rewards/bank/BankedRewardFlows.h"
#include "rewards/streak/DailyRewardsController.h"
#include "social/invite/SocialPrompts.h"
#include "social/network/ServiceSocial.h"
#include "store/BingoFlowRedeemToken.h"
#include "store/offers/OfferFlows.h"

namespace bingo {
namespace {

// Offers a rescue that is still open: it may have failed, or the game was closed first.
Routine<> OfferRescue() {
    if (co_await BingoFlowTools::WaitForBareMap())
        co_await FollowRescueOffer(BingoFlowTools::CheckCharacterRescue());
}

// Follows links, unless the player has opened a room meanwhile.
Routine<> FollowLinks() {
    if (!AppStateController::IsCurrentState(AppStateName::Map))
        co_return;
    BingoService::JumpToManager->HandleLaunchParams(BingoService::Firebase->LaunchParameters);
    co_await BingoService::JumpToManager->HandleJumpTos();
}

}  // namespace

// Most lines show one thing that may be due, and end when its popups are closed.
Routine<> BingoFlowLoginToMap::Do() {
    const BingoFlowTools::Arrival arrival;
    if (!co_await BingoFlowTools::ShowMap())
        co_return;
    co_await BingoFlowDeepLink(BingoService::Firebase->LaunchParameters).Do();
    co_await BingoFlowRedeemToken().Do();
    co_await BingoFlowBankedRewardRedeem().Do();
    co_await BingoService::Social->ClaimDueRewards();
    co_await OfferRescue();
    co_await BingoService::DailyRewards->StartDailyRewardsFlow();
    co_await BingoFlowStoreArrival().Do();
    if (AppStateController::IsCurrentState(AppStateName::Map) && !HasLeftForEvent() &&
        !BingoService::Screen->GetTopScreen())
        co_await BingoFlowTools::WaitWhilePushed(BingoPopup::ShowPostLoadInvite());
    BingoService::Fyber->EnableCacheDownload(!AppStateController::IsCurrentState(AppStateName::GamePlay));
    co_await BingoFlowEventLoginToMap().Do();
    if (HasLeftForEvent())
        co_return;
    co_await FollowLinks();
    BingoService::Analytics->TransitionToCampaignMapComplete();
}

void BeginNewDay() {
    const DailyRewardsController& streak = *BingoService::DailyRewards;
    if (!streak.RequiresRestart() || streak.HasTriedToday() || !BingoFlowTools::IsAtRestOn(AppStateName::Map))
        return;
    BingoFlowTools::StartRoutine([]() -> Routine<> {
        const BingoFlowTools::Arrival arrival;
        co_await BingoService::DailyRewards->StartDailyRewardsFlow();
    });
}

Routine<> BingoFlowDoMap::Do() {
    BingoService::Analytics->FlushEvents();
    if (co_await BingoFlowTools::LoadMap())
        BingoFlowTools::Start(BingoFlowLoginToMap());
}

}  // namespace bingo
