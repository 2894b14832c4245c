#include "flows/BingoFlowJumpToLocation.h"

#include "app/EventBus.h"
#include "app/Events.h"
#include "app/WorldStateKeys.h"
#include "collection/CollectionDisplayController.h"
#include "collection/rescue/CollectionFlows.h"
#include "flows/BingoFlowEventMap.h"
#include "foundation/fields/Convert.h"
#include "gifting/news/PopupNewsletter.h"
#include "map/BingoSceneMapStory.h"
#include "online/clients/StaticData.h"
#include "player/InventoryTools.h"
#include "player/User.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/PurchaseFlows.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/screen/PopupStore.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

using Payloads = std::vector<std::string>;

Routine<> JumpToEvent(Payloads) {
    co_await BingoFlowCampaignMapToEventMap().Do();
}

Routine<> JumpToShop(Payloads payloads) {
    if (payloads.empty())
        BingoPopup::ShowStore(StoreGroup::Diamonds);
    else if (payloads[0] == "diamonds")
        co_await BingoFlowTools::WaitForPopup(&BingoPopup::ShowStore(StoreGroup::Diamonds));
    else if (payloads[0] == "treats")
        co_await BingoFlowTools::WaitForPopup(&BingoPopup::ShowStore(StoreGroup::Treats));
}

Routine<> HandleAutoPurchaseSku(std::string sku) {
    ServicePurchasing& purchasing = *BingoService::Purchasing;
    co_await purchasing.WaitWhileWorking();

    const std::string& catalog = IsItemTxSku(sku) ? purchasing.CurrentSoftCurrencyCatalogName()
                                                  : purchasing.CurrentHardCurrencyCatalogName();
    const auto items =
        BingoService::IapManager->GetAllItemsFromCatalog(catalog).value_or(IapManager::Items());
    const PurchaseItem* const item = FindBy(items, &PurchaseItem::sku, sku);
    if (!item)
        co_return;
    if (!purchasing.HasSufficientFunds(*item)) {
        BingoPopup::ShowStore(StoreGroup::Diamonds, true);
        co_return;
    }
    BingoService::WorldState->InsertEntry(WorldStateKeys::STORE_SHOW_CONTEXT, "");
    purchasing.BeginIap(*item);
}

Routine<> JumpToShopItem(Payloads payloads) {
    if (payloads.empty())
        co_return;
    co_await HandleAutoPurchaseSku(payloads[0]);
    co_await BingoFlowPurchaseHandling().Do();
}

// Returns the last open room if the link has no target, and 0 if the target can't be read. The room may
// be missing or locked.
std::int64_t GetLinkedRoomId(const Payloads& payloads, std::int64_t lastOpenRoomId) {
    if (payloads.empty())
        return lastOpenRoomId;
    if (payloads == Payloads{"firstcomplete"})
        return BingoService::InventoryTools->GetFirstIncompleteRoomId();
    const auto number = payloads.size() == 2 ? FromText<std::int64_t>(payloads[1]) : std::nullopt;
    if (number && payloads[0] == "item")
        return BingoService::Data->GetRoomRewardRoom(*number);
    return number && payloads[0] == "room" ? *number : 0;
}

Routine<> JumpToRoom(Payloads payloads) {
    const std::int64_t lastOpenRoomId =
        std::min(BingoService::User->GetProgress() + 1, BingoService::Data->GetRoomIdMax());
    const std::int64_t roomId = GetLinkedRoomId(payloads, lastOpenRoomId);
    if (BingoService::SceneMapStory->IsLoaded() && roomId >= 1 && roomId <= lastOpenRoomId)
        BingoService::SceneMapStory->Scene->GotoRoom(roomId);
    co_return;
}

Routine<> JumpToSpinWheel(Payloads) {
    const std::int64_t roomId = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
    co_await BingoFlowTools::WaitForPopup(&OpenWheelOfRoom(roomId));
}

Routine<> JumpToDailyChallenges(Payloads) {
    BingoService::EventBus->Send(OnDailyChallengeTransitionPopup());
    co_return;
}

Routine<> JumpToNewsfeed(Payloads) {
    co_await BingoFlowTools::WaitWhilePushed(BingoPopup::ShowNewsletter());
}

const std::map<std::string_view, Routine<> (*)(Payloads)> Locations{
    {"event", JumpToEvent},
    {"shop", JumpToShop},          // also "shop_diamonds" and "shop_treats"
    {"shopitem", JumpToShopItem},  // "shopitem_SKU" buys the product at once
    // The next room, or "room_room_ID", "room_item_ID" or "room_firstcomplete", the first to lack stars.
    {"room", JumpToRoom},
    {"spinwheel", JumpToSpinWheel},
    {"dailychallenges", JumpToDailyChallenges},
    {"newsfeed", JumpToNewsfeed}};

}  // namespace

Routine<> BingoFlowJumpToLocation::Do() const {
    if (Knows(JumpTo.Location))
        co_await Locations.at(JumpTo.Location)(JumpTo.Payloads);
    co_await NextStep();
}

bool BingoFlowJumpToLocation::Knows(std::string_view location) {
    return Locations.contains(location);
}

}  // namespace bingo
