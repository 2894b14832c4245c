#include "flows/BingoFlowGameplayToMap.h"

#include <algorithm>
#include <climits>

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "app/settings/ServiceConfig.h"
#include "collection/rescue/CollectionFlows.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "flows/BingoFlowTools.h"
#include "foundation/Listening.h"
#include "gameevent/EventNewsFlows.h"
#include "gifting/service/ServiceGifting.h"
#include "map/BingoSceneMapStory.h"
#include "map/PopupPreGameplay.h"
#include "player/User.h"
#include "rewards/bank/BankedRewardFlows.h"
#include "rewards/streak/DailyRewardsController.h"
#include "social/invite/SocialPrompts.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/purchase/PurchaseFlows.h"
#include "tutorial/steps/BingoTutorialManager.h"

namespace bingo {
namespace {

// Waits until the stars have landed and the next room has lit up, unless the player moves on.
Routine<> ShowNewStars() {
    while (AppStateController::IsCurrentState(AppStateName::Map) &&
           BingoService::Screen->ScreenCount() == 0 && BingoService::SceneMapStory->Scene->IsShowingNews())
        co_await NextStep();
}

Routine<> WaitForTutorial() {
    while (AppStateController::IsCurrentState(AppStateName::Map) &&
           (BingoService::Tutorial->TutorialActive() || BingoService::Tutorial->TutorialPending()))
        co_await NextStep();
}

std::int64_t RoomPlayed() {
    return BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
}

std::int64_t RoomChosen() {
    return BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID_NEXT, 0);
}

Routine<> OfferSpare() {
    return ShowSpareOfRoom(RoomPlayed());
}

Routine<> OfferSpin() {
    return ShowWheelOfRoom(RoomPlayed());
}

Routine<> OfferPack() {
    return BingoFlowTools::WaitWhilePushed(BingoService::OfferManager->ShowPostGameplayOffer());
}

Routine<> SettlePurchases() {
    co_await BingoFlowPurchaseHandling().Do();
    co_await BingoFlowBankedRewardRedeem().Do();  // if its token came late, or an earlier claim failed
}

Routine<> AskForLike() {
    return BingoFlowTools::WaitForPopup(BingoPopup::ShowPostGameplayLike());
}

Routine<> AskForInvitations() {
    return BingoFlowTools::WaitForPopup(BingoPopup::ShowPostGameplayInvite());
}

Routine<> ShowEventNews() {
    co_await BingoFlowEventRefreshStatus().Do();
}

Routine<> ShowCalendar() {  // on a new day, or if it is still due
    return BingoService::DailyRewards->StartDailyRewardsFlow();
}

Routine<> OfferNextRoom() {
    const NodeState state = BingoSceneTools::GetNodeState(BingoService::User->GetProgress(), RoomChosen());
    if (RoomChosen() > 0 && state != NodeState::Disabled)
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowPreGameplay(RoomChosen()));
}

// Each step begins on the bare map, and ends when its popups are closed.
using Step = Routine<> (*)();
constexpr Step WhatIsDue[] = {
    ShowNewStars,       WaitForTutorial, OfferSpare,        OfferSpin,     OfferPack,    SettlePurchases,
    ShowBankAfterMatch, AskForLike,      AskForInvitations, ShowEventNews, ShowCalendar, OfferNextRoom,
};

// Steps that are left for a later match once enough popups were shown after this one. An offer for low funds
// doesn't wait.
constexpr Step WhatCanWait[] = {OfferPack, ShowBankAfterMatch, AskForLike, AskForInvitations};

// Counts the popups after a match, beginning with the one about an overtaken friend, which lies over the
// result. A spare collection item doesn't count, since it was won.
class PopupCount {
  public:
    PopupCount() { _listening.To(BingoService::Screen->OnScreenPushed, {this, &PopupCount::Add}); }

    bool IsEnough() const {
        return _count >= BingoService::Config->QueryAsJson("Popups_PostGameplayMax", INT_MAX);
    }

    // Returns whether a tap on the map has opened a room between two popups.
    bool HasOpenedRoom() const { return _hasOpenedRoom; }

  private:
    void Add(const UIScreen& screen) {
        _hasOpenedRoom |= bool(dynamic_cast<const PopupPreGameplay*>(&screen));
        if (!dynamic_cast<const PopupCollectionGift*>(&screen))
            ++_count;
    }

    int _count = BingoService::WorldState->GetEntry(WorldStateKeys::HAS_MOVED_UP, false);
    bool _hasOpenedRoom = false;
    Listening _listening;
};

}  // namespace

Routine<> BingoFlowGameplayToMap::Do() {
    BingoService::Analytics->FlushEvents();
    BingoService::Gifting->Controller.Refresh();
    BingoService::OfferManager->UpdatePostGameTracking();
    const BingoFlowTools::Arrival arrival;
    if (!co_await BingoFlowTools::ShowMap())
        co_return;
    const PopupCount popups;
    for (const Step step : WhatIsDue) {
        co_await BingoFlowTools::WaitForScreens();
        if (!AppStateController::IsCurrentState(AppStateName::Map) || HasLeftForEvent())
            co_return;  // a quick tap between two popups has led elsewhere
        const std::int64_t progress = BingoService::User->GetProgress();
        const bool isWonElsewhere = RoomChosen() > Progress.value_or(progress) && RoomChosen() <= progress;
        if (step == OfferNextRoom && (isWonElsewhere || popups.HasOpenedRoom()))
            continue;
        const bool isHelp = step == OfferPack && BingoService::OfferManager->AreFundsLow();
        if (isHelp || !popups.IsEnough() || !std::ranges::count(WhatCanWait, step))
            co_await step();
    }
    BingoService::Fyber->EnableCacheDownload(!AppStateController::IsCurrentState(AppStateName::GamePlay));
}

}  // namespace bingo
