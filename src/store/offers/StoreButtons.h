#pragma once
#include "platform/widgets/Controls.h"
#include "store/offers/PurchaseOfferManager.h"

namespace bingo {

// A button for the valid offer with the highest priority: shows the time left, and opens the offer. Hidden
// unless that offer has a deadline.
class SpecialOfferButton : public Component {
  public:
    Ref<Button> ButtonOpenPopup;  // contains everything visible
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

// Makes the button on the same object open the store.
class StoreBtn : public Component {
  public:
    void OnClick() override;
};

// A store button with a banner while there is a sale or an advert to watch.
class BtnStoreSale : public StoreBtn {
  public:
    Ref<Sprite> Notification;
    Ref<Label> LabelBanner;

    void OnEnabled() override;

  private:
    void Tick();
};

}  // namespace bingo
