#include "collection/rescue/PopupCollectionItem.h"

#include <algorithm>

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/BingoErrorReporting.h"
#include "app/BingoLocalization.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "collection/CharacterProgress.h"
#include "collection/rescue/CollectionFlows.h"
#include "online/clients/StaticData.h"
#include "player/AwaitedCall.h"
#include "player/BingoFlowRunItemTx.h"
#include "player/BingoOnlineManager.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/Navigation.h"

namespace bingo {

FIELDS(PopupCollectionItem::BuyLook, Image, Shadow)
FIELDS(PopupCollectionItem, BASE(Popup), BuyLooks, LabelTitle, labelItemName, labelRequester, labelInfo,
       labelAvailable, labelBuy, labelBuyItemPrice, Tile, panelAvailability, buttonPreviousItem,
       buttonNextItem, buttonBuyItem, buttonGiftItem, buttonRequest, ButtonGrid, ButtonSpinnerBuy,
       CALL(SelectPrevious), CALL(SelectNext), CALL(SelectBuy), CALL(SelectGift), CALL(SelectRequest))
FIELDS(PopupCollectionGift, BASE(Popup), labelItemName, collectionItemDisplay, CALL(SelectGift))

namespace {

constexpr EntryName<std::int64_t> RequestedItem = "Gifting_RequestItem_ItemDefId";

// Describes an owned or missing item and, once its character is rescued, what to do with spares.
std::string DescribeItem(const CharacterProgress& owner, std::int64_t itemDefId, bool canGiveAway) {
    const bool isOwned = BingoService::Inventory->HasQuantity(itemDefId, 1);
    const bool isHome = owner.State == CharacterState::Rescued;
    std::string text = owner.GetText(isOwned  ? "BN_II_" + std::to_string(itemDefId)
                                     : isHome ? "CollectionItem_Home_Info"
                                              : "CollectionItem_Lost_Info");
    if (isHome && canGiveAway)
        text += " " + owner.GetText("CollectionItem_Spare_Info");
    return text;
}

// Capitalises the item's name, which is written for the middle of a sentence.
std::string GetHeading(std::int64_t itemDefId) {
    return UppercaseFirst(
        BingoService::Localization->Get(CollectionItems::GetCollectionItemNameKey(itemDefId)), true);
}

}  // namespace

PopupCollectionItem::ItemDetail PopupCollectionItem::ItemDetail::Of(std::int64_t itemDefId) {
    const BingoLocalization& texts = *BingoService::Localization;
    const CollectionItems& characters = *BingoService::CollectionItems;
    const CharacterProgress owner =
        CharacterProgress::Of(characters.GetCharacterIdForCollectionItem(itemDefId));
    const std::int64_t quantity = BingoService::Inventory->GetQuantity(itemDefId);
    const ItemDefDto* const definition = BingoService::InventoryTools->GetItemDef(itemDefId);
    const bool isChild = BingoService::Coppa->IsAgeRestricted();

    ItemDetail detail{
        .Title = owner.GetText("Popup_CollectionItem_Title"),
        .ItemName = GetHeading(itemDefId),
        .Info = DescribeItem(owner, itemDefId, !isChild),
        .Availability = texts.Get("CollectionItem_Lost_Availability",
                                  {{"[level]", BingoService::Data->GetRoomRewardRoom(itemDefId)}}),
        .PurchaseTxId = characters.GetPurchaseItemTxIdForItemDef(itemDefId),
        .CanBuy = owner.State != CharacterState::Lost && definition && quantity < definition->maxQuantity,
        .CanGift = !isChild && quantity >= 2,
        .CanRequest = !isChild && quantity <= 0 && owner.State != CharacterState::Lost};
    for (const ItemTxParamDto& line : BingoService::InventoryTools->GetTxParamsByTxId(detail.PurchaseTxId))
        if (detail.Price <= 0)
            detail.Price = line.inMinQuantity;
    return detail;
}

void PopupCollectionItem::Init(std::vector<std::int64_t> itemDefIds, int startIndex,
                               const std::string& subtitle) {
    _itemDefIds = std::move(itemDefIds);
    _index = startIndex >= 0 && startIndex < std::ssize(_itemDefIds) ? startIndex : 0;
    _isForSale = true;
    _onGift = {};
    SetBuying(false);
    labelRequester->Caption = subtitle;
    labelRequester->Object().Parent()->SetActive(!subtitle.empty());
    buttonPreviousItem->SetActive(_itemDefIds.size() > 1);
    buttonNextItem->SetActive(_itemDefIds.size() > 1);
}

void PopupCollectionItem::InitReceived(std::vector<std::int64_t> itemDefIds) {
    Init(std::move(itemDefIds), 0);
    _isForSale = false;
}

void PopupCollectionItem::InitRequest(std::int64_t itemDefId, const std::string& subtitle,
                                      std::function<void()> onGift) {
    Init({itemDefId}, 0, subtitle);
    _onGift = std::move(onGift);
}

void PopupCollectionItem::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnInventoryUpdated>(),
             {this, &PopupCollectionItem::HandleInventoryUpdated});
}

// The item may have arrived on another device. Then a finger already down on "Buy" must not buy a second one.
void PopupCollectionItem::HandleInventoryUpdated(const OnInventoryUpdated&) {
    if (_isBuying)
        return;
    const std::int64_t quantityBefore = _quantityShown;
    DisplayItemInfo();
    if (_quantityShown != quantityBefore)
        Object().Owner().Touch.Cancel();
}

void PopupCollectionItem::Browse(int step) {
    const int count = int(_itemDefIds.size());
    if (count < 2)
        return;
    _index = (_index + step + count) % count;
    DisplayItemInfo();
}

void PopupCollectionItem::DisplayItemInfo() {
    const bool hasItem = !_itemDefIds.empty();
    _quantityShown = hasItem ? BingoService::Inventory->GetQuantity(_itemDefIds[_index]) : 0;
    const ItemDetail detail = hasItem ? ItemDetail::Of(_itemDefIds[_index]) : ItemDetail();
    hasItem ? Tile->Init(_itemDefIds[_index]) : Tile->Deinit();
    LabelTitle->Caption = detail.Title;
    labelItemName->Caption = detail.ItemName;
    labelInfo->Caption = detail.Info;
    labelAvailable->Caption = detail.Availability;
    panelAvailability->SetActive(hasItem);
    labelBuyItemPrice->Caption = detail.Price < 1 ? "InApp" : std::to_string(detail.Price);
    buttonBuyItem->SetActive(_isForSale && detail.CanBuy);
    buttonGiftItem->SetActive(detail.CanGift);
    buttonRequest->SetActive(detail.CanRequest);
    ButtonGrid->Reposition();

    const BuyLook& look = BuyLooks.at(detail.CanGift || detail.CanRequest ? 0 : 1);
    buttonBuyItem->Find<Button>()->Image = look.Image;
    labelBuy->Shadow = labelBuyItemPrice->Shadow = look.Shadow;
}

void PopupCollectionItem::SetBuying(bool isBuying) {
    _isBuying = isBuying;
    ButtonSpinnerBuy->SetWaiting(isBuying);
}

void PopupCollectionItem::SelectBuy() {
    const ItemDetail detail = ItemDetail::Of(Tile->ItemDefId);
    if (_isBuying || !detail.CanBuy || !BingoService::InventoryTools->GetItemTxDto(detail.PurchaseTxId))
        return;
    if (!BingoService::Purchasing->HasSufficientFunds(detail.PurchaseTxId)) {
        BingoPopup::ShowInsufficientFundsFromTx(detail.PurchaseTxId);
        return;
    }
    SetBuying(true);
    BingoFlowTools::StartBlocking(std::bind_front(Buy, Ref(this), detail.PurchaseTxId));
}

void PopupCollectionItem::SelectGift() {
    if (_onGift)
        CloseAndRun(_onGift);
    else
        BingoService::Navigation->GiveItem(Tile->ItemDefId);
}

void PopupCollectionItem::SelectRequest() {
    BingoService::WorldState->InsertEntry(RequestedItem, Tile->ItemDefId);
    BingoService::Navigation->AskForItem(Tile->ItemDefId);
}

Routine<> PopupCollectionItem::Buy(Ref<PopupCollectionItem> popup, std::int64_t itemTxId,
                                   std::shared_ptr<InteractionBlock> block) {
    const AwaitedCall<ItemTxResponse> call;
    std::optional<ItemTxResponse> response;
    try {
        co_await BingoFlowRunItemTx(itemTxId, call.OnSuccess(), call.OnFailure(), popup->_quantityShown).Do();
        response = co_await call.Wait();
    } catch (const std::exception& error) {  // handled like a failed request
        LogException(error, "PurchaseCollectionItem");
    }

    if (response && GetSuccessfulItemTxOutput(response->txOutput.get())) {
        BingoService::Analytics->OnCurrencyChanged(CurrencyChange::COLLECTION_ITEM_PURCHASE);
        popup->DisplayItemInfo();
        popup->Tile->PlayAnim();
        BingoService::Audio->PlaySfx(AudioDefs::PURCHASE_SUCCESS);
        // Shows the item arrive, and keeps a double tap from buying another.
        co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);
        popup->SetBuying(false);
        block.reset();
        co_await FollowRescueOffer(BingoFlowTools::CheckCharacterRescue());
        co_return;
    }

    popup->SetBuying(false);
    block.reset();
    if (!response)
        BingoPopup::ShowError("Warning_Network_Server");
    else if (!response->txOutput || response->txOutput->txInstanceOutputs.empty() ||
             response->txOutput->txInstanceOutputs[0].result != ItemTxResult::Failure_RequirementsNotMet)
        BingoPopup::ShowError("Warning_Unknown");
    else if (!BingoService::Purchasing->HasSufficientFunds(itemTxId))
        BingoPopup::ShowInsufficientFundsFromTx(itemTxId);
    // Otherwise the item has arrived on another device, and is shown below.

    // The services may have sold the item anyway.
    if (!co_await BingoService::Online->SyncUserState())
        co_return;
    while (popup->IsPushed() && !popup->IsOnTop())  // until the message is closed
        co_await NextStep();
    if (!popup->IsPushed())
        co_return;
    popup->DisplayItemInfo();
    co_await FollowRescueOffer(BingoFlowTools::CheckCharacterRescue());
}

void BrowseCollectionItem(std::int64_t itemDefId) {
    const CollectionItems::Ids* const items =
        BingoService::CollectionItems->GetMatchingCollectionItems(itemDefId);
    BingoService::Audio->PlaySfx(items ? AudioDefs::BUTTON_PLAY_TAP : AudioDefs::BUTTON_TAP_INVALID);
    if (items)
        BingoPopup::Show<PopupCollectionItem>([&](PopupCollectionItem& popup) {
            popup.Init(*items, int(std::ranges::find(*items, itemDefId) - items->begin()));
        });
}

void PopupCollectionGift::Setup(std::int64_t itemDefId) {
    labelItemName->Caption = GetHeading(itemDefId);
    collectionItemDisplay->Init(itemDefId);
    collectionItemDisplay->ResetAnim(false);
}

void PopupCollectionGift::SelectGift() {
    BingoService::Navigation->GiveItem(collectionItemDisplay->ItemDefId);
}

void PopupCollectionGift::OnReturn(UIScreen&) {
    Setup(collectionItemDisplay->ItemDefId);
    if (!BingoService::Inventory->HasQuantity(collectionItemDisplay->ItemDefId, 2))
        Close();
}

}  // namespace bingo
