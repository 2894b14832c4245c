#pragma once
#include "store/screen/PackDisplay.h"

namespace bingo {

// A tile of the store. Each is a clone of the pool that bears the name of its class.
class IBingoStoreItem : public Component {
  public:
    virtual bool IsValid() const { return true; }  // else the store builds all of them anew
    virtual void Refresh() {}                      // whenever the store is shown
    virtual void OnButtonActivate() = 0;

  protected:
    void ShowPack(const PackFace& face);
    void LeaveStore();  // for a purchase
};

// A pack for money.
class BingoStoreItemHardCurrency : public IBingoStoreItem {
  public:
    void Setup(const PurchaseItem& item, PackFace face);
    void Refresh() override { ShowPack(_face); }
    void OnButtonActivate() override;

  protected:
    PurchaseItem _item;
    PackFace _face;
};

// The same for diamonds, of which the player may have too few.
class BingoStoreItemSoftCurrency : public BingoStoreItemHardCurrency {
  public:
    void OnButtonActivate() override;
};

// A special offer, as long as it lasts.
class StoreOfferTile : public IBingoStoreItem {
  public:
    Ref<SceneObject> TimerBanner;
    Ref<Label> LabelTimer;

    void Setup(const std::string& offerType, const PurchaseCatalog& catalog);
    bool IsValid() const override;
    void Refresh() override;
    void OnButtonActivate() override;

  protected:
    virtual void ShowPacks();  // the first one
    virtual void TakeOffer();  // buys it

    std::string _offerType;
    PurchaseCatalog _catalog;

  private:
    std::optional<Date> _end;
};

class BingoStoreItemOfferStarter : public StoreOfferTile {};
class BingoStoreItemOfferSingle : public StoreOfferTile {};

// Lists the packs of an offer of several, and opens its popup.
class BingoStoreItemOfferMulti : public StoreOfferTile {
  public:
    List<Ref<PackDisplay>> Packs;

  private:
    void ShowPacks() override;
    void TakeOffer() override;
};

}  // namespace bingo
