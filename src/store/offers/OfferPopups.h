#pragma once
#include "store/screen/PackDisplay.h"
#include "ui/UIScreen.h"

namespace bingo {

// A special offer: as many packs of its catalog as the template has places, and its time left if it has an
// end.
class PopupOffer : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle;
    List<Ref<PackDisplay>> Packs;

    void Setup(const std::string& offerType, const PurchaseCatalog& catalog);

  protected:
    // What tells the four apart.
    virtual std::string GetTitle() const;
    virtual std::vector<PurchaseItem> ChooseItems() const { return _catalog.purchaseItems; }
    virtual void Advertise(PackFace& face, const PurchaseItem& item, std::size_t position) const;
    virtual std::optional<Date> GetEnd() const;
    virtual void ShowTimeLeft(std::optional<TimeSpan> left);  // none: it has no end

    std::string _offerType;
    PurchaseCatalog _catalog;
    Value _meta;

  private:
    std::optional<TimeSpan> GetTimeLeft() const;
    void PurchaseOffer(const PurchaseItem& item);

    std::optional<Date> _offerExpiry;
};

// One pack.
class PopupOfferItem : public PopupOffer {};

// Two or three to choose from.
class PopupOfferMultiple : public PopupOffer {};

// The welcome, with a clock beside its button.
class PopupOfferStarter : public PopupOffer {
  public:
    Ref<Label> LabelExpiry;

  private:
    std::optional<Date> GetEnd() const override;
    void ShowTimeLeft(std::optional<TimeSpan> left) override;
};

// A small and a large pack of what the player is short of.
class PopupOfferLowFunds : public PopupOffer {
    std::string GetTitle() const override;
    std::vector<PurchaseItem> ChooseItems() const override;
    void Advertise(PackFace& face, const PurchaseItem& item, std::size_t position) const override;
    std::optional<Date> GetEnd() const override { return std::nullopt; }
    void OnPush() override;
};

// Tells a player who tapped too late.
void ShowOfferExpired(std::function<void()> onButton = {});

}  // namespace bingo
