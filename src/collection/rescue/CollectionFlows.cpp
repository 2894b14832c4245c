#include "collection/rescue/CollectionFlows.h"

#include "analytics/BingoAnalyticsManager.h"
#include "collection/CharacterProgress.h"
#include "collection/CollectionDisplayController.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "online/clients/StaticData.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

const ItemInstanceDto* FindCharacter(const ItemTxResponse::TxOutputDto* txOutput) {
    if (const auto* const output = GetSuccessfulItemTxOutput(txOutput))
        for (const ItemInstanceDto& item : output->itemsChanged)
            if (item.quantity > 0 &&
                BingoService::InventoryTools->HasItemDefTag(item.itemDef_id, BnItemDefTag::Character))
                return &item;
    return nullptr;
}

}  // namespace

bool CanRescue(std::int64_t characterId) {
    return BingoService::InventoryTools->IsItemTxConstraintSatisfied(
        CollectionItems::CharacterIdToRescueTxId(characterId));
}

PopupCharacterFound* BingoFlowTools::CheckCharacterFound(const ItemTxResponse::TxOutputDto* txOutput) {
    const ItemInstanceDto* const character = FindCharacter(txOutput);
    if (!character)
        return nullptr;
    PopupCharacterFound& popup = BingoPopup::ShowCharacterFound(character->itemDef_id);
    if (character->level < 1)
        BingoService::Analytics->CharacterUnlocked(character->itemDef_id);
    else
        BingoService::Analytics->CharacterRescued(character->itemDef_id);
    return &popup;
}

PopupCharacterRescue* BingoFlowTools::CheckCharacterRescue() {
    for (const ItemDefDto& character : BingoService::CollectionItems->GetCharacterList())
        if (CanRescue(character.id))
            return &BingoPopup::ShowCharacterRescue(character.id);
    return nullptr;
}

Routine<> ShowCharactersFound(BnMatchReportResponse report) {
    // The first character is found and rescued by the same match, and is in both outputs. Announce it once.
    const ItemInstanceDto* const found = FindCharacter(report.TxOutputReward.get());
    const ItemInstanceDto* const rescued = FindCharacter(report.TxOutputRescue.get());
    if (found && rescued && found->itemDef_id == rescued->itemDef_id)
        BingoService::Analytics->CharacterUnlocked(found->itemDef_id);
    else
        co_await BingoFlowTools::WaitForPopup(
            BingoFlowTools::CheckCharacterFound(report.TxOutputReward.get()));
    co_await BingoFlowTools::WaitForPopup(BingoFlowTools::CheckCharacterFound(report.TxOutputRescue.get()));
}

Routine<> FollowRescueOffer(Ref<PopupCharacterRescue> offer) {
    if (!offer)
        co_return;
    const std::int64_t characterId = offer->CharacterItemDefId();
    // Not WaitForPopup: during its pause, the map below would take touches.
    co_await BingoFlowTools::WaitWhilePushed(offer);
    if (BingoService::CollectionItems->GetCharacterState(characterId) == CharacterState::Rescued)
        co_await BingoFlowTools::WaitForPopup(&BingoPopup::ShowCharacterRescueDetail(characterId));
}

Routine<> BingoFlowShowCollectionItem::Do() const {
    co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::Show<PopupCollectionItem>(
        [this](PopupCollectionItem& popup) { popup.InitReceived({ItemDefId}); }));
}

Routine<> BingoFlowShowCollectionGift::Do() const {
    if (!BingoService::Coppa->IsAgeRestricted())
        co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::Show<PopupCollectionGift>(
            [this](PopupCollectionGift& popup) { popup.Setup(rewardItemDefId); }));
}

Routine<> ShowSpareOfRoom(std::int64_t roomId) {
    const std::optional<std::int64_t> item = BingoService::Data->TryGetRoomRewardItem(roomId);
    if (!item || !BingoService::Inventory->HasQuantity(*item, 2) || BingoService::Coppa->IsAgeRestricted())
        co_return;
    co_await BingoFlowShowCollectionGift{*item}.Do();
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);
    co_await BingoFlowTools::WaitForScreens();
}

Routine<> ShowWheelOfRoom(std::int64_t roomId) {
    const IBingoInventory& inventory = *BingoService::Inventory;
    if (!inventory.HasQuantity(BnItemDefId::AccessWheel, 1) || !inventory.HasQuantity(BnItemDefId::SPIN, 1))
        co_return;
    co_await BingoFlowTools::WaitWhilePushed(&OpenWheelOfRoom(roomId));
}

Popup& OpenWheelOfRoom(std::int64_t roomId) {
    const std::int64_t owner = BingoService::CollectionItems->GetCharacterIdForCollectionItem(
        BingoService::Data->TryGetRoomRewardItem(roomId).value_or(0));
    SetLastViewedCharacterId(owner > 0 ? owner : BnItemDefId::CharacterDefault);
    return BingoPopup::ShowCollectionWheel(GetLastViewedCharacterId());
}

}  // namespace bingo
