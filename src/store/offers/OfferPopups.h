#pragma once
#include "store/screen/PackDisplay.h"
#include "ui/UIScreen.h"

namespace bingo {

// A special offer: as many packs of its catalog as the template has places, and the time left if it ends.
class PopupOffer : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle;
    List<Ref<PackDisplay>> Packs;

    void Setup(const std::string& offerType, const PurchaseCatalog& catalog);

  protected:
    // Overridden by the kinds of offers below.
    virtual std::string GetTitle() const;
    virtual std::vector<PurchaseItem> ChooseItems() const { return _catalog.purchaseItems; }
    virtual void Advertise(PackFace& face, const PurchaseItem& item, std::size_t position) const;
    virtual std::optional<Date> GetEnd() const;
    virtual void ShowTimeLeft(std::optional<TimeSpan> left);  // absent if the offer has no deadline

    std::string _offerType;
    PurchaseCatalog _catalog;
    Value _meta;

  private:
    std::optional<TimeSpan> GetTimeLeft() const;
    void PurchaseOffer(const PurchaseItem& item);

    std::optional<Date> _offerExpiry;
};

// An offer of one pack.
class PopupOfferItem : public PopupOffer {};

// An offer of two or three packs to choose from.
class PopupOfferMultiple : public PopupOffer {};

// The welcome offer, with a countdown next to its button.
class PopupOfferStarter : public PopupOffer {
  public:
    Ref<Label> LabelExpiry;

  private:
    std::optional<Date> GetEnd() const override;
    void ShowTimeLeft(std::optional<TimeSpan> left) override;
};

// A small and a large pack of the currency that is running low.
class PopupOfferLowFunds : public PopupOffer {
    std::string GetTitle() const override;
    std::vector<PurchaseItem> ChooseItems() const override;
    void Advertise(PackFace& face, const PurchaseItem& item, std::size_t position) const override;
    std::optional<Date> GetEnd() const override { return std::nullopt; }
    void OnPush() override;
};

// Shows a message that the offer has ended.
void ShowOfferExpired(std::function<void()> onButton = {});

}  // namespace bingo
