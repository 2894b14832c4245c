#include "flows/GameNavigation.h"

#include "collection/CollectionDisplayController.h"
#include "flows/BingoFlowBnStart.h"
#include "flows/BingoFlowGameplayStart.h"
#include "flows/BingoFlowLogin.h"
#include "flows/BingoFlowTools.h"
#include "social/PopupSplash.h"
#include "store/screen/PopupStore.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/BingoPopup.h"

namespace bingo {

void GameNavigation::LogIn(WrapperType linkWith) {
    BingoFlowTools::Start(BingoFlowLoginComplete{linkWith});
}

void GameNavigation::EnterAccount() {
    BingoFlowTools::Start(BingoFlowLoginResponse());
}

// Nothing is offered on arrival: it may be just what has gone wrong.
void GameNavigation::GoHome() {
    if (BingoFlowBnStart::HasStarted())
        BingoFlowTools::StartRoutine([]() -> Routine<> { co_await BingoFlowTools::ShowMap(); });
    else
        BingoService::SplashScreen->ShowButtons(true);  // there is no home yet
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

}  // namespace bingo
