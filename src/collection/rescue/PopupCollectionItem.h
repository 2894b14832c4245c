#pragma once
#include "platform/widgets/Layout.h"
#include "ui/Buttons.h"
#include "ui/CollectionItemDisplay.h"
#include "ui/UIScreen.h"

namespace bingo {

struct OnInventoryUpdated;

// One collection item at a time: what it is, where it is won, and what the player can do about it.
class PopupCollectionItem : public Popup {
  public:
    // All that it tells of an item, as it is now.
    struct ItemDetail {
        static ItemDetail Of(std::int64_t itemDefId);

        std::string Title, ItemName, Info, Availability;
        std::int64_t PurchaseTxId = 0;
        std::int32_t Price = 0;   // 0: it has none
        bool CanBuy = false;      // not while its character is lost
        bool CanGift = false;     // he has more than one; never for a child, as the next
        bool CanRequest = false;  // he has none, and its character isn't lost
    };

    struct BuyLook {
        std::string Image;
        Colour Shadow;
    };
    List<BuyLook> BuyLooks;  // of the purchase: beside what leads, and alone

    Ref<Label> LabelTitle, labelItemName, labelRequester, labelInfo, labelAvailable, labelBuy,
        labelBuyItemPrice;
    Ref<CollectionItemDisplay> Tile;
    Ref<SceneObject> panelAvailability, buttonPreviousItem, buttonNextItem, buttonBuyItem, buttonGiftItem,
        buttonRequest;
    Ref<Grid> ButtonGrid;
    Ref<UiButtonSpinner> ButtonSpinnerBuy;

    void Init(std::vector<std::int64_t> itemDefIds, int startIndex, const std::string& subtitle = "");
    // Those that he has just won or been given. No more are for sale: he would take "Buy" for "OK".
    void InitReceived(std::vector<std::int64_t> itemDefIds);
    // With a friend's wish for it. If he gives it, the popup closes and the callback sends it.
    void InitRequest(std::int64_t itemDefId, const std::string& subtitle, std::function<void()> onGift);

    void SelectPrevious() { Browse(-1); }
    void SelectNext() { Browse(1); }
    void SelectBuy();
    void SelectGift();
    void SelectRequest();

  protected:
    void OnEnabled() override;
    void OnPush() override { DisplayItemInfo(); }
    void OnReturn(UIScreen&) override { DisplayItemInfo(); }

  private:
    static Routine<> Buy(Ref<PopupCollectionItem> popup, std::int64_t itemTxId,
                         std::shared_ptr<InteractionBlock> block);
    void HandleInventoryUpdated(const OnInventoryUpdated&);
    void Browse(int step);
    void DisplayItemInfo();
    void SetBuying(bool isBuying);

    std::vector<std::int64_t> _itemDefIds;
    std::function<void()> _onGift;  // none: he picks who gets it
    int _index = 0;
    std::int64_t _quantityShown = 0;
    bool _isForSale = true;
    bool _isBuying = false;
};

// For a tap on a tile: opens it on that item, with arrows to the others of its character. An empty tile only
// sounds.
void BrowseCollectionItem(std::int64_t itemDefId);

// An item of which the player has more than he needs. It closes by itself once he hasn't.
class PopupCollectionGift : public Popup {
  public:
    Ref<Label> labelItemName;
    Ref<CollectionItemDisplay> collectionItemDisplay;

    void Setup(std::int64_t itemDefId);
    void SelectGift();

  protected:
    void OnReturn(UIScreen&) override;
};

}  // namespace bingo
