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

// He sees his stars land and the next lantern light up, unless he taps on.
Routine<> ShowWhatHeWon() {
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
    co_await BingoFlowBankedRewardRedeem().Do();  // whose token has come late, or whose claim has failed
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
    const NodeState state = BingoSceneTools::GetNodeState(BingoService::User->GetProgress(), RoomChosen());
    if (RoomChosen() > 0 && state != NodeState::Disabled)
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowPreGameplay(RoomChosen()));
}

// Each begins on the bare map, and ends when its popups are closed.
using Step = Routine<> (*)();
constexpr Step WhatIsDue[] = {
    ShowWhatHeWon,      WaitForTutorial, OfferSpare,        OfferSpin,    OfferPack,    SettlePurchases,
    ShowBankAfterMatch, AskForLike,      AskForInvitations, TellOfEvents, ShowCalendar, OfferNextRoom,
};

// For a later match, of the same room if need be, when enough has come up after this one.
constexpr Step WhatCanWait[] = {OfferPack, ShowBankAfterMatch, AskForLike, AskForInvitations};

// Counts what comes up, from the news on that he has passed a friend, which lies over the result. A spare
// thing doesn't count: he has won it.
class PopupCount {
  public:
    PopupCount() { _listening.To(BingoService::Screen->OnScreenPushed, {this, &PopupCount::Add}); }

    bool IsEnough() const {
        return _count >= BingoService::Config->QueryAsJson("Popups_PostGameplayMax", INT_MAX);
    }

    // Between two popups, with a tap on its lantern.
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
            co_return;  // between two popups, a quick finger has got to a lantern first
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
