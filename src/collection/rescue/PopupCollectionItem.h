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
    // What the popup shows of an item, as it is now.
    struct ItemDetail {
        static ItemDetail Of(std::int64_t itemDefId);

        std::string Title, ItemName, Info, Availability;
        std::int64_t PurchaseTxId = 0;
        std::int32_t Price = 0;   // 0 if there is none
        bool CanBuy = false;      // the character isn't lost, and the player may have more
        bool CanGift = false;     // the player has more than one; never for a child
        bool CanRequest = false;  // the player has none, and its character isn't lost; never for a child
    };

    struct BuyLook {
        std::string Image;
        Colour Shadow;
    };
    List<BuyLook> BuyLooks;  // of the buy button: first beside another button, then alone

    Ref<Label> LabelTitle, labelItemName, labelRequester, labelInfo, labelAvailable, labelBuy,
        labelBuyItemPrice;
    Ref<CollectionItemDisplay> Tile;
    Ref<SceneObject> panelAvailability, buttonPreviousItem, buttonNextItem, buttonBuyItem, buttonGiftItem,
        buttonRequest;
    Ref<Grid> ButtonGrid;
    Ref<UiButtonSpinner> ButtonSpinnerBuy;

    void Init(std::vector<std::int64_t> itemDefIds, int startIndex, const std::string& subtitle = "");
    // For items just won or given. Nothing is for sale, since "Buy" would be mistaken for "OK".
    void InitReceived(std::vector<std::int64_t> itemDefIds);
    // For an item that a friend asks for. The gift button closes the popup and calls `onGift` to send it.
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
    std::function<void()> _onGift;  // if empty, the player picks the recipients
    int _index = 0;
    std::int64_t _quantityShown = 0;
    bool _isForSale = true;
    bool _isBuying = false;
};

// Opens the popup for a tapped item, with arrows to the other items of its character. For an empty tile, only
// plays a sound.
void BrowseCollectionItem(std::int64_t itemDefId);

// Offers to give away a spare item. Closes on return from another screen if no spare is left.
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
