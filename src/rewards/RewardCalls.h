#pragma once
#include "analytics/adverts/BingoFyber.h"
#include "analytics/adverts/PopupPromptAdWatch.h"
#include "online/clients/IapClient.h"
#include "player/AwaitResponse.h"
#include "store/BingoFlowRedeemToken.h"
#include "store/purchase/ClaimFlows.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/PopupBlocker.h"

// Steps that the flows of the streak and of the bonus share.
namespace bingo {

constexpr auto AdPurchaseProvider = PurchaseClientType::VUNGLE;

// Fetches the secrets that sign an advert's claim. Needed each time: the nonce may have been lost with a
// response, or used up by another device. Call it before the advert is shown: it turns unclaimed adverts into
// tokens.
inline Routine<> FetchAdvertSecrets() {
    const InteractionBlock block;
    co_await BingoService::Purchasing->WaitWhileWorking();
    const auto start =
        co_await AwaitResponse(BingoService::Online->Client.IapClient->Start(StartIapSystemRequest()));
    if (start && start->escrowRewards && !start->escrowRewards->verifiedRewards.empty())
        co_await BingoService::Online->SyncUserState();  // an unclaimed advert is a token now
}

// Redeems a watched advert that hasn't paid yet, for example because it ended too late for its bonus. It then
// pays like an advert of the store, as soon as the map is shown without popups. Returns false if that fails:
// the reward then comes later.
inline Routine<bool> RedeemUnusedAdvert() {
    co_await BingoFlowEscrowClaim().Do();
    while (!co_await BingoFlowTools::WaitForBareMap())
        co_await NextStep();
    co_return co_await BingoFlowRedeemToken().Do();
}

// Gives the advert's network time to report a view to the services. The stand-in does so at once.
inline Routine<> WaitForReport() {
    return BingoFlowTools::WaitBySetting("Escrow_CheckDuration", 3.5);
}

// Shows the prompt, then the advert. Returns whether the advert was watched to its end.
template <class Prompt>
Routine<bool> OfferAdvert(auto... details) {
    if (!co_await AskToWatchAd<Prompt>(details...))
        co_return false;
    co_await FetchAdvertSecrets();
    co_return co_await BingoService::Fyber->BeginAdWatchFlow();
}

}  // namespace bingo
