#pragma once
#include "store/screen/PackDisplay.h"

namespace bingo {

// A tile of the store, cloned from the pool named after its class.
class IBingoStoreItem : public Component {
  public:
    virtual bool IsValid() const { return true; }  // if false, the store rebuilds all tiles
    virtual void Refresh() {}                      // called whenever the store is shown
    virtual void OnButtonActivate() = 0;

  protected:
    void ShowPack(const PackFace& face);
    void LeaveStore();  // closes the store before a purchase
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

// A pack for diamonds. If the player has too few, switches the store to the diamonds tab instead.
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
    virtual void ShowPacks();  // shows the first pack
    virtual void TakeOffer();  // buys the first pack

    std::string _offerType;
    PurchaseCatalog _catalog;

  private:
    std::optional<Date> _end;
};

class BingoStoreItemOfferStarter : public StoreOfferTile {};
class BingoStoreItemOfferSingle : public StoreOfferTile {};

// An offer of several packs. Lists them, and opens the offer's popup.
class BingoStoreItemOfferMulti : public StoreOfferTile {
  public:
    List<Ref<PackDisplay>> Packs;

  private:
    void ShowPacks() override;
    void TakeOffer() override;
};

}  // namespace bingo
