#include "store/screen/PopupStoreInterstitial.h"

#include "app/BingoService.h"
#include "store/screen/PopupStore.h"
#include "store/style/ServiceStyle.h"
#include "store/style/StyleController.h"
#include "ui/EverySecond.h"
#include "ui/TimeLeft.h"

namespace bingo {

FIELDS(PopupStoreInterstitial, BASE(Popup), CALL(OnButtonClicked), LabelSubtitle)

void PopupStoreInterstitial::Setup() {
    const Date end = BingoService::Purchasing->StoreSaleEndDate().value_or(FirstDate);
    EverySecond::Call(Object(), [this, end] {
        const TimeSpan left = end - Object().Owner().Time.ServerNow();
        LabelSubtitle->Caption = DescribeOfferTime(left, "Popup_StoreInterstitial_SubTitle");
    });
    Object().Find<StyleController>()->ApplyStyle(BingoService::Style->GetCurrentStyleConfig(),
                                                 *BingoService::ResourceFacade);
}

void PopupStoreInterstitial::OnButtonClicked() {
    CloseAndRun([] { BingoPopup::ShowDefaultStore(); });
}

}  // namespace bingo
