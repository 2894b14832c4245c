#include "store/offers/OfferFlows.h"

#include "app/settings/ServiceConfig.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/screen/PopupStore.h"
#include "store/screen/PopupStoreInterstitial.h"
#include "store/style/ServiceStyle.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

Routine<> AnnounceSale() {
    if (BingoService::Style->IsLoading()) {
        const BingoPopup::WaitingPopup waiting;
        while (BingoService::Style->IsLoading())
            co_await NextStep();
    }
    co_await BingoFlowTools::WaitWhilePushed(
        &BingoPopup::Show<PopupStoreInterstitial>(&PopupStoreInterstitial::Setup));
    co_await BingoFlowTools::Wait(0.2);
    co_await BingoFlowTools::WaitWhilePushed(BingoService::Screen->GetScreen<PopupStore>());
}

}  // namespace

Routine<> BingoFlowStoreArrival::Do() {
    co_await BingoService::Purchasing->WaitWhileWorking();
    if (!co_await BingoFlowTools::WaitForBareMap())
        co_return;
    BingoService::OfferManager->ShowPostLoadOffer();
    co_await BingoFlowTools::WaitForBareMap();  // the offer may lead to a purchase or to the store
    co_await BingoService::Purchasing->FinishAndDisplayTransactions();
    const bool isAnnounced = BingoService::Config->QueryAsJson("Offers_PostLoad", 1) > 0;
    if (isAnnounced && BingoService::Purchasing->StoreSaleEnabled() &&
        co_await BingoFlowTools::WaitForBareMap()) {
        co_await AnnounceSale();
        co_await BingoService::Purchasing->FinishAndDisplayTransactions();
    }
}

}  // namespace bingo
