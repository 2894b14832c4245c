#include "flows/GameNavigation.h"

#include "analytics/BingoFirebase.h"
#include "app/WorldStateKeys.h"
#include "app/assets/SceneObjectPool.h"
#include "collection/CollectionDisplayController.h"
#include "flows/BingoFlowBnStart.h"
#include "flows/BingoFlowEventMap.h"
#include "flows/BingoFlowGameplayStart.h"
#include "flows/BingoFlowLogin.h"
#include "flows/BingoFlowSetLocale.h"
#include "flows/BingoFlowTools.h"
#include "flows/JumpToManager.h"
#include "gifting/service/ServiceGifting.h"
#include "online/records/BnCommon.h"
#include "social/PopupSplash.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/screen/PopupStore.h"
#include "store/screen/PurchaseResultPopups.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

// Discards the old account's screens, running flows and pending links. Most features replace their own data
// when the response to the start request arrives.
void LeaveAccount() {
    using namespace WorldStateKeys;
    // This comes first, or a closing popup would send the old account's gifts from the new one.
    BingoService::Gifting->Deinit();
    BingoFlowTools::CloseScreens();
    BingoFlowTools::StopAll();
    BingoService::Purchasing->ForgetPurchases();
    BingoService::Tutorial->Interrupt();
    if (BingoFlowBnStart::HasStarted()) {  // before the first login, links wait for it
        BingoService::JumpToManager->Clear();
        BingoService::Firebase->LaunchParameters.clear();
    }

    Blackboard& world = *BingoService::WorldState;
    // Accounts can be switched from the store, even during a match.
    if (!world.GetEntry(GAMESTATE_ACTUAL, "").empty()) {
        BingoFlowTools::SetGameState("");
        BingoService::Pool->ReturnAllByGroup(BingoSceneObjectPoolGroup::Gameplay);
    }
    for (const auto key : {ROOM_ID, ROOM_ID_NEXT, ACCESS_UNLOCK_ID})
        world.InsertEntry(key, 0);
    world.InsertEntry(LAST_VIEWED_CHARACTER_ID, BnItemDefIdOffset::CHARACTER_OFFSET);
    world.InsertEntry(TRANSITIONING_TO_EVENT, false);
}

}  // namespace

void GameNavigation::LogIn(WrapperType linkWith) {
    BingoFlowTools::Start(BingoFlowLoginComplete{linkWith});
}

void GameNavigation::EnterAccount() {
    LeaveAccount();
    BingoFlowTools::Start(BingoFlowLoginResponse());
}

// Shows no popups on arrival: one of them may be what has failed.
void GameNavigation::GoHome() {
    if (BingoFlowBnStart::HasStarted())
        BingoFlowTools::StartRoutine([]() -> Routine<> { co_await BingoFlowTools::ShowMap(); });
    else
        BingoService::SplashScreen->ShowButtons(true);  // there is no map yet
}

void GameNavigation::GoToEventMap() {
    BingoFlowTools::Start(BingoFlowCampaignMapToEventMap());
}

void GameNavigation::GoToStoryMap() {
    BingoFlowTools::Start(BingoFlowEventMapToCampaignMap());
}

void GameNavigation::PlayMatch(const MatchConfig& config) {
    BingoFlowTools::Start(BingoFlowGameplayStart(config));
}

void GameNavigation::OpenStore(StoreGroup group, bool fromInsufficientFunds) {
    BingoPopup::ShowStore(group, fromInsufficientFunds);
}

void GameNavigation::OpenCollection() {
    BingoPopup::ShowCollection();
}

void GameNavigation::ShowReward(std::int64_t itemDefId, std::int64_t quantity, const std::string& titleKey) {
    BingoPopup::Show<PopupPurchaseSuccess>(
        [&](PopupPurchaseSuccess& popup) { popup.Setup(itemDefId, quantity, titleKey); });
}

void GameNavigation::GiveItem(std::int64_t itemDefId) {
    BingoService::Gifting->PickFriendsFor(itemDefId, false);
}

void GameNavigation::AskForItem(std::int64_t itemDefId) {
    BingoService::Gifting->PickFriendsFor(itemDefId, true);
}

void GameNavigation::FollowLink(const std::string& link) {
    BingoService::JumpToManager->Enqueue(link);
    BingoService::JumpToManager->CheckJumpTos();
}

void GameNavigation::SetLocale(const std::string& locale) {
    BingoFlowTools::Start(BingoFlowSetLocale{locale});
}

}  // namespace bingo
