#include "flows/CatchUp.h"

#include <algorithm>

#include "app/AppStateController.h"
#include "app/EventBus.h"
#include "app/settings/ServiceConfig.h"
#include "app/time/ServiceTick.h"
#include "flows/BingoFlowBnStart.h"
#include "flows/BingoFlowTools.h"
#include "gameevent/EventNewsFlows.h"
#include "gameevent/ServiceGameEvent.h"
#include "online/records/BnStart.h"
#include "player/BingoFlowRunItemTx.h"
#include "player/BingoOnlineManager.h"
#include "rewards/RewardCalls.h"
#include "rewards/bank/BankedRewardFlows.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"

namespace bingo {

using BingoFlowTools::IsAtRestOn;

Routine<> CatchUp::RunRound(Ticket reading) {
    const auto round = std::make_shared<bool>();
    _round = round;
    co_await SendLocalChanges();  // of a match whose report was refused
    const bool hasResponse = co_await reading;

    const BingoFlowTools::Arrival arrival;  // the calendar of a new day waits until this ends
    ServicePurchasing& store = *BingoService::Purchasing;
    store.RetryInit();
    co_await store.WaitWhileWorking();
    BingoService::IapManager->RetryPendingTransactions();
    while (BingoService::IapManager->IsVerifying())
        co_await NextStep();
    if (AppStateController::IsCurrentState(AppStateName::GamePlay))
        co_return ScheduleRound({});  // purchases are shown after the match
    co_await store.FinishAndDisplayTransactions();
    if (!hasResponse)  // without fresh data, each round would show the same popups again
        co_return;
    if (co_await BingoFlowTools::WaitForBareMap()) {  // the tap that began this may have opened a popup
        co_await BingoFlowBankedRewardRedeem().Do();
        co_await ShowEndedEvents();
    }
    if (std::exchange(BingoService::IapManager->HasUnpaidAdvert, false))
        BingoFlowTools::StartRoutine([]() -> Routine<> { co_await RedeemUnusedAdvert(); },
                                     BingoFlowTools::AfterError::Stay);
}

CatchUp::CatchUp() {
    _listening.To(BingoService::EventBus->Of<OnRequestFailed>(), {this, &CatchUp::ScheduleRound});
    _listening.To(BingoService::EventBus->Of<OnOverdueResponse>(), {this, &CatchUp::HandleOverdueResponse});
    _listening.To(BingoService::Tick->OnTick, {this, &CatchUp::OnTick});
    _listening.To(BingoService::Application->Touch.AnyInput, {this, &CatchUp::HandleInput});
    _listening.To(BingoService::Application->Keys.Pressed, {this, &CatchUp::HandleKey});
    _listening.To(BingoService::Application->OnFocussed, {this, &CatchUp::HandleFocus});
}

static double ReadPause() {
    return BingoService::Config->QueryAsJson("Timing_CatchUp", 5.0);
}

void CatchUp::ScheduleRound(const OnRequestFailed&) {
    _secondsLeft = std::max(_secondsLeft.value_or(0), ReadPause());
}

// The response to an overdue request may have changed something, so a round follows after the usual pause.
void CatchUp::HandleOverdueResponse(const OnOverdueResponse&) {
    _secondsLeft = ReadPause();
}

void CatchUp::OnTick(const double&) {
    if (_secondsLeft && (*_secondsLeft -= Clock::StepSeconds) <= 0 && CanBeginRound())
        BeginRound();
}

// Returns whether a map is idle and no other round is running.
bool CatchUp::CanBeginRound() const {
    return _round.expired() && BingoFlowBnStart::HasStarted() &&
           (IsAtRestOn(AppStateName::Map) || IsAtRestOn(AppStateName::EventMap));
}

void CatchUp::BeginRound() {
    _secondsLeft.reset();
    // Overdue requests may still be in their retry pause, so the next round leaves them more time than usual.
    if (BingoService::Online->Factory.HasOverdueCalls())
        _secondsLeft = 15;
    BingoFlowTools::StartRoutine(
        std::bind_front(&CatchUp::RunRound, this, BingoService::GameEvent->SyncEvents()),
        BingoFlowTools::AfterError::Stay);  // a match may begin meanwhile
}

// --- The player returns ---

void CatchUp::HandleInput() {
    constexpr double MinAbsenceSeconds = 30;  // in less time hardly anything happens on another device
    const double now = BingoService::Application->Time.RealTime();
    if (now - std::exchange(_lastPresentAt, now) > MinAbsenceSeconds && _hasFocus)
        SyncAtOnce();
}

void CatchUp::HandleFocus(const bool& hasFocus) {
    _lastPresentAt = BingoService::Application->Time.RealTime();
    _hasFocus = hasFocus;
    if (hasFocus)
        SyncAtOnce();
}

// Queues its request before it returns, so that the requests of the player's tap follow it.
void CatchUp::SyncAtOnce() {
    if (CanBeginRound())
        return BeginRound();
    if (!BingoFlowBnStart::HasStarted())
        return;
    // One is enough: on a slow line they would pile up, and the tap would wait for them all.
    if (!BingoService::Online->Factory.HasUnsentCall(BnSyncRequest::Route::Path))
        BingoService::Online->SyncUserState();
    _secondsLeft = 0;
}

}  // namespace bingo
