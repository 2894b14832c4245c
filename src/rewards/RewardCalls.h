#pragma once
#include "analytics/adverts/BingoFyber.h"
#include "analytics/adverts/PopupPromptAdWatch.h"
#include "online/clients/IapClient.h"
#include "player/AwaitAnswer.h"
#include "store/BingoFlowRedeemToken.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/PopupBlocker.h"

// What the flows of the streak and of the bonus have in common.
namespace bingo {

constexpr auto AdPurchaseProvider = PurchaseClientType::VUNGLE;

// The store's start brings the secrets of a claim. It is repeated each time: the nonce may have been lost
// with an answer, or used up by another device. It would take a waiting advert for its own, so it comes
// before one is shown.
inline Routine<> FetchAdvertSecrets() {
    const InteractionBlock block;
    co_await BingoService::Purchasing->WaitWhileWorking();
    const auto start =
        co_await AwaitAnswer(BingoService::Online->Client.IapClient->Start(StartIapSystemRequest()));
    if (start && start->escrowRewards && !start->escrowRewards->verifiedRewards.empty())
        co_await BingoService::Online->SyncUserState();  // an advert that no claim has used up is a token now
}

// For an advert that he has watched in vain, since another device was quicker, or he was too late: it pays
// like those of the store, at once or after the match that he has begun meanwhile. False when it will only do
// so later.
inline Routine<bool> RedeemUnusedAdvert() {
    while (!co_await BingoFlowTools::WaitForBareMap())
        co_await NextStep();
    co_await FetchAdvertSecrets();
    co_return co_await BingoFlowRedeemToken().Do();
}

// Asks with that prompt, and shows the advert. True when he has watched it, and a claim can be signed.
template <class Prompt>
Routine<bool> OfferAdvert(auto... details) {
    if (!co_await AskToWatchAd<Prompt>(details...))
        co_return false;
    co_await FetchAdvertSecrets();
    co_return co_await BingoService::Fyber->BeginAdWatchFlow();
}

}  // namespace bingo
