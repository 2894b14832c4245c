#pragma once
#include "platform/widgets/Controls.h"
#include "store/offers/PurchaseOfferManager.h"

namespace bingo {

// Shown while there is an offer with a deadline: counts its time down, and opens it.
class SpecialOfferButton : public Component {
  public:
    Ref<Button> ButtonOpenPopup;  // with all that is seen on it
    Ref<Label> LabelButtonTimer;

    bool OfferButtonAvailable() const { return _offerExpiry.has_value(); }
    void UpdateAvailability();
    void OpenOffer();

    void OnEnabled() override;

  private:
    void HandleOnOffersUpdated(const PurchaseOfferManager::OnPurchaseOffersUpdated&) { UpdateAvailability(); }
    void Tick();

    std::string _offerType;
    std::optional<Date> _offerExpiry;
};

// Opens the store, on the button that it is on.
class StoreBtn : public Component {
  public:
    void OnClick() override;
};

// The same, with a banner while there is a sale, or an advert to watch.
class BtnStoreSale : public StoreBtn {
  public:
    Ref<Sprite> Notification;
    Ref<Label> LabelBanner;

    void OnEnabled() override;

  private:
    void Tick();
};

}  // namespace bingo
