#include "store/screen/FreeTiles.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "store/BingoFlowRedeemToken.h"
#include "store/purchase/ClaimFlows.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

FIELDS(BingoStoreItemWatchAd, CALL(OnButtonActivate))

std::span<const FreeTile> GetFreeTiles() {
    static constexpr FreeTile Tiles[] = {
        {"BingoStoreItemWatchAd", BingoStoreItemWatchAd::IsDue},
    };
    return Tiles;
}

// --- The advert ---

bool BingoStoreItemWatchAd::IsDue() {
    return BingoService::Fyber->IsAvailable() && !BingoService::Fyber->ReachedDailyMaximum();
}

// Not by BingoFlowTools::Start: a match may be running, and must not end when this goes wrong.
void BingoStoreItemWatchAd::OnButtonActivate() {
    BingoService::Async->Enqueue([flow = BingoStoreWatchAdFlow()]() mutable { return flow.Do(); }, {},
                                 [](const std::exception& error) {
                                     LogException(error);
                                     BingoPopup::ShowException();
                                 });
}

Routine<> BingoStoreWatchAdFlow::Do() {
    const BingoPopup::WaitingPopup waiting;
    if (!co_await BingoService::Fyber->BeginAdWatchFlow())
        co_return;
    BingoService::Fyber->ReportWatchedAd(1, 0);

    BingoFlowEscrowClaim claim;
    co_await claim.Do();
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);
    if (claim.Result != EscrowClaimResult::Escrow_Claim_Success) {
        const bool hasFailed = claim.Result == EscrowClaimResult::Escrow_Claim_Failed;
        co_await BingoFlowTools::WaitForPopup(&BingoPopup::ShowMessage(
            hasFailed ? "Warning_Ad_TryAgain" : "Warning_Ad_Unclaimed", "Btn_Close", "Confirm_Title"));
        co_return;
    }
    co_await BingoFlowRedeemToken().Do();
    BingoService::EventBus->Send(OnInventoryUpdated());
    BingoService::Analytics->OnCurrencyChanged(CurrencyChange::AD_WATCH_STORE);
    BingoService::Analytics->AdWatched("Store");
}

}  // namespace bingo
