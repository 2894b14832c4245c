#include "store/offers/StoreButtons.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "store/screen/FreeTiles.h"
#include "store/screen/PopupStore.h"
#include "ui/EverySecond.h"
#include "ui/ServiceWidgets.h"
#include "ui/TimeLeft.h"

namespace bingo {

FIELDS(SpecialOfferButton, CALL(OpenOffer), ButtonOpenPopup, LabelButtonTimer)
FIELDS(StoreBtn)
FIELDS(BtnStoreSale, Notification, LabelBanner)

using OnPurchaseOffersUpdated = PurchaseOfferManager::OnPurchaseOffersUpdated;

void SpecialOfferButton::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnPurchaseOffersUpdated>(),
             {this, &SpecialOfferButton::HandleOnOffersUpdated});
    UpdateAvailability();
    EverySecond::Call(Object(), [this] { Tick(); });
}

void SpecialOfferButton::UpdateAvailability() {
    PurchaseOfferManager& offers = *BingoService::OfferManager;
    _offerType = offers.GetPriorityOfferType();
    _offerExpiry = offers.GetOfferExpiryForType(_offerType);
    const Date now = Object().Owner().Time.ServerNow();
    if (_offerExpiry && *_offerExpiry <= now)
        _offerExpiry.reset();
    ButtonOpenPopup->Object().SetActive(OfferButtonAvailable());
    LabelButtonTimer->Caption = FormatCountdown(_offerExpiry.value_or(now) - now);
}

void SpecialOfferButton::Tick() {
    if (!_offerExpiry)
        return;
    const TimeSpan left = *_offerExpiry - Object().Owner().Time.ServerNow();
    if (left > TimeSpan::zero())
        LabelButtonTimer->Caption = FormatCountdown(left);
    else
        UpdateAvailability();  // the next offer may take over
}

void SpecialOfferButton::OpenOffer() {
    IAudioManager& audio = *BingoService::Audio;
    if (!OfferButtonAvailable()) {
        audio.PlaySfx(AudioDefs::BUTTON_TAP_INVALID);
        return;
    }
    audio.PlaySfx(AudioDefs::STINGER_PIZZ);
    audio.PlaySfx(AudioDefs::STINGER_HARP);
    audio.PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    BingoService::OfferManager->ShowOffer(_offerType);
}

void StoreBtn::OnClick() {
    BingoPopup::ShowDefaultStore();
}

void BtnStoreSale::OnEnabled() {
    Notification->Object().SetActive(false);
    EverySecond::Call(Object(), [this] { Tick(); });
}

void BtnStoreSale::Tick() {
    const ServicePurchasing& purchasing = *BingoService::Purchasing;
    const bool isSale = purchasing.StoreSaleEnabled();
    const bool isShown = isSale || BingoStoreItemWatchAd::IsDue();
    auto& banner = LabelBanner->Object().FindOrAdd<ZLocalize>();
    // Until now, the banner may have announced an advert.
    const bool isNewSale = isSale && banner.Key != "Store_Sale";
    if (isShown == Notification->Object().IsSelfActive() && !isNewSale)
        return;
    Notification->Object().SetActive(isShown);
    banner.Show(isSale ? "Store_Sale" : "Store_Free");

    const auto palette = StoreTools::GetCatalogPalette(purchasing.CurrentHardCurrencyCatalogMeta());
    const auto colour = palette.find("mapbutton.bg");
    Notification->Tint = colour != palette.end() ? colour->second : Colour();
}

}  // namespace bingo
