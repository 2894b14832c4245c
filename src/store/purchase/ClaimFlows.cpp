#include "store/purchase/ClaimFlows.h"

#include "app/settings/ServiceConfig.h"
#include "foundation/Reply.h"
#include "online/clients/BingoServicesClient.h"
#include "platform/sdk/AdvertSdk.h"
#include "player/AwaitResponse.h"
#include "player/AwaitedCall.h"
#include "player/InventoryTools.h"
#include "store/purchase/IapManager.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

// Ignores failures: a lost request is retried later, and the reward then comes late.
Routine<> AnnounceAdvertView(AdvertView view) {
    co_await AwaitResponse(BingoService::Online->Factory.Call(AdvertViewRequest{view.ViewId}));
}

Routine<> BingoFlowEscrowClaim::Do() {
    RequestFactory& calls = BingoService::Online->Factory;
    const int checkCount = BingoService::Config->QueryAsJson("Escrow_CheckCount", 2);
    for (int check = 0; check < checkCount && Result != EscrowClaimResult::Escrow_Claim_Success; ++check) {
        co_await BingoFlowTools::WaitBySetting("Escrow_CheckDuration", 3.5);
        if (calls.HasJustTimedOut()) {  // so would the claim, probably
            Result = EscrowClaimResult::Escrow_Claim_Failed;
            break;
        }
        calls.RetryOverdueNow();  // the services may not know of the advert yet
        const AwaitedCall<ClaimEscrowRewardsResponse> call;
        BingoService::IapManager->ClaimAllEscrowRewards(call.OnSuccess(), call.OnFailure());
        const std::optional<ClaimEscrowRewardsResponse> response = co_await call.Wait();
        if (!response)
            Result = EscrowClaimResult::Escrow_Claim_Failed;
        if (!response || response->verifiedRewards.empty())
            continue;

        RewardCount = int(response->verifiedRewards.size());
        const List<PurchaseResult>& first = response->verifiedRewards.front().results;
        if (!first.empty() && first.front().result == PurchaseResult::Result::SUCCESS)
            Result = EscrowClaimResult::Escrow_Claim_Success;
    }
    BingoService::IapManager->HasUnpaidAdvert = Result == EscrowClaimResult::Escrow_Claim_Failed ||
                                                !calls.FindBlocking(AdvertViewRequest::Route::Path).empty();
}

Routine<> BingoFlowClaimMigration::Do() {
    if (!BingoService::InventoryTools->IsItemTxConstraintSatisfied(BnItemTxId::RewardMigration1))
        co_return;
    const Reply<bool> isWanted;
    co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowConfirmation(
        "Migration_Claim_Title", "Migration_Claim_Offer", "Btn_Yes", "Btn_No", isWanted.With(true)));
    if (!isWanted.ValueOr(false))
        co_return;

    const auto response = co_await AwaitResponse(BingoService::Online->Client.ServiceClient->RewardMigration(
        BingoServicesClient::CreateBnRewardMigrationRequest()));
    const std::string messageKey = response ? "Migration_Claim_" + response->Result : "Warning_Unknown";
    if (response && response->Result == BnRewardMigrationResponse::RequestResult::Success)
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowMessage(messageKey));
    else
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowError(messageKey));
    co_await BingoFlowTools::Wait(0.5);
}

}  // namespace bingo
