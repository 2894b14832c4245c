#include "store/screen/FreeTiles.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "app/settings/ServiceConfig.h"
#include "player/IBingoInventory.h"
#include "player/ServiceCoppa.h"
#include "social/RewardClaim.h"
#include "social/SharePopups.h"
#include "social/invite/SocialPrompts.h"
#include "social/network/ServiceSocial.h"
#include "store/BingoFlowRedeemToken.h"
#include "store/purchase/ClaimFlows.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/PopupBlocker.h"

namespace bingo {

FIELDS(BingoStoreItemWatchAd, CALL(OnButtonActivate))
FIELDS(BingoStoreItemFacebookConnect, CALL(OnButtonActivate))
FIELDS(BingoStoreItemFacebookLike, CALL(OnButtonActivate))

std::span<const FreeTile> GetFreeTiles() {
    static constexpr FreeTile Tiles[] = {
        {"BingoStoreItemWatchAd", BingoStoreItemWatchAd::IsDue},
        {"BingoStoreItemFacebookConnect", BingoStoreItemFacebookConnect::IsDue},
        {"BingoStoreItemFacebookLike", BingoStoreItemFacebookLike::IsDue},
    };
    return Tiles;
}

namespace {

// Starts a flow that stays on the current screen if it fails, since a match may be running.
void StartAboveStore(RoutineRunner::Flow flow) {
    BingoFlowTools::StartRoutine(std::move(flow), BingoFlowTools::AfterError::Stay);
}

Routine<> ClaimLike() {
    if (!co_await ClaimReward(BnItemTxId::RewardLikeFacebook))
        co_return;
    {
        const InteractionBlock block;
        co_await BingoFlowTools::WaitBySetting("Timing_SocialLike_a", 3);
    }
    BingoService::Social->ShowFacebookPage();
    BingoPopup::CloseStore();
}

}  // namespace

// --- The social network ---

bool BingoStoreItemFacebookConnect::IsDue() {
    return !BingoService::Coppa->IsAgeRestricted() &&
           BingoService::Config->QueryAsJson("Store_EnableConnectFacebook", 0) > 0 &&
           BingoService::Inventory->GetQuantity(BnItemDefId::Rewarded_Link_Facebook) <= 0;
}

void BingoStoreItemFacebookConnect::OnButtonActivate() {
    BingoPopup::ShowSocialConnect();
}

bool BingoStoreItemFacebookLike::IsDue() {
    return !BingoService::Coppa->IsAgeRestricted() &&
           BingoService::Config->QueryAsJson("Store_EnableLikeFacebook", 1) > 0 &&
           !PopupSocialLike::IsRewarded();
}

void BingoStoreItemFacebookLike::OnButtonActivate() {
    if (BingoService::Coppa->IsAgeRestricted())
        return;
    if (PopupSocialLike::IsRewarded())
        BingoService::Social->ShowFacebookPage();
    else
        StartAboveStore(ClaimLike);
}

// --- The advert ---

bool BingoStoreItemWatchAd::IsDue() {
    return BingoService::Fyber->IsAvailable() && !BingoService::Fyber->ReachedDailyMaximum();
}

void BingoStoreItemWatchAd::OnButtonActivate() {
    StartAboveStore([flow = BingoStoreWatchAdFlow()]() mutable { return flow.Do(); });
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
        co_await BingoFlowTools::WaitWhilePushed(
            &BingoPopup::ShowMessage(hasFailed ? "Warning_Ad_TryAgain" : "Warning_Ad_Unclaimed"));
        co_return;
    }
    co_await BingoFlowRedeemToken().Do();
    BingoService::EventBus->Send(OnInventoryUpdated());
    BingoService::Analytics->OnCurrencyChanged(CurrencyChange::AD_WATCH_STORE);
    BingoService::Analytics->AdWatched("Store");
}

}  // namespace bingo
