#include "flows/CatchUp.h"

#include "app/EventBus.h"
#include "app/Events.h"
#include "app/settings/ServiceConfig.h"
#include "app/time/ServiceTick.h"
#include "flows/BingoFlowBnStart.h"
#include "flows/BingoFlowTools.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "player/Unanswered.h"
#include "player/User.h"
#include "rewards/bank/ServiceBankedReward.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

using BingoFlowTools::IsAtRestOn;

Routine<> AskAgain() {
    BingoService::Inventory->ResetDelta();  // of a report that has failed: the services may have booked it
    const std::int64_t progress = BingoService::User->GetProgress();
    if (!co_await BingoService::Online->SyncUserState())
        co_return;
    BingoService::IapManager->RetryPendingTransactions();
    if (BingoService::User->GetProgress() != progress && IsAtRestOn("Map"))
        BingoService::Navigation->GoHome();  // to the next lantern, as after any win
    else
        BingoService::EventBus->Send(OnMapRefreshNodes());

    ServicePurchasing& store = *BingoService::Purchasing;
    if (store.IapManagerInitialized() || store.IsWorking())
        co_return;
    store.Init({BingoService::BankedReward->TokenCatalogName()});  // it has failed at the login
    co_await store.WaitWhileWorking();
    co_await store.FinishAndDisplayTransactions();
}

}  // namespace

CatchUp::CatchUp() {
    if (!Unanswered::Get().empty())  // in the run before this one
        _secondsLeft = 0;
    BingoService::EventBus->AddListener<OnCallFailed>({this, &CatchUp::OnFailure});
    BingoService::Tick->OnTick.Add({this, &CatchUp::OnTick});
}

CatchUp::~CatchUp() {
    BingoService::Tick->OnTick.Remove({this, &CatchUp::OnTick});
    BingoService::EventBus->RemoveListener<OnCallFailed>({this, &CatchUp::OnFailure});
}

void CatchUp::OnFailure(const OnCallFailed&) {
    _secondsLeft = BingoService::Config->QueryAsJson("Timing_CatchUp", 5.0);
}

void CatchUp::OnTick(const double&) {
    if (!_secondsLeft || (*_secondsLeft -= Clock::StepSeconds) > 0)
        return;
    if (!BingoFlowBnStart::HasStarted() || !(IsAtRestOn("Map") || IsAtRestOn("EventMap")))
        return;
    _secondsLeft.reset();
    BingoFlowTools::StartRoutine(AskAgain);
}

}  // namespace bingo
