#include "online/records/ItemTx.h"

namespace bingo {

FIELDS(ItemDefDto, id, name, desc, hidden, minQuantity, maxQuantity, minLevel, maxLevel, isSlotRequired,
       isStackable, meta)
FIELDS(ItemDefTagDto, id, name)
FIELDS(ItemDef_itemDefTagDto, itemDef_id, itemDefTag_id)
FIELDS(ItemTxDto, id, itemDef_id, itemDefTag_id, version)
FIELDS(ItemTxTagDto, id, name)
FIELDS(ItemTx_itemTxTagDto, itemTx_id, itemTxTag_id)
FIELDS(ItemTxParamDto, id, itemTx_id, in_ItemDef_id, in_ItemDefTag_id, inMinQuantity, inMaxQuantity,
       outChangeQuantity, inMinLevel, inMaxLevel, outChangeLevel, outChangeExpiryTimeSeconds, outDelay)
FIELDS(ItemSlotDto, id, name, sequenceLimit, itemSlotGroup, itemDefTagsAllowed, expansion_itemSlot_id,
       expansionItemSlotSequence)
FIELDS(ItemTxScheduleDefDto, id, itemDef_id, level, itemSchedule_itemTx_id, itemScheduleInterval, runCount,
       autoCollect, isPortionable, storage_itemDef_id, storageMaxCapcity)
FIELDS(ItemTxScheduleInstanceDto, id, parent_itemInstance_id, itemTxScheduleDef_id, enabled, timeToDisable,
       timeLastSaved)
FIELDS(ItemInstanceDto, id, itemDef_id, quantity, maxQuantity, level, itemSlot_id, itemSlotSequence, meta,
       isDestroyed, changeNumber, expiryTime, lastSaved)
FIELDS(ItemDelta, itemDef_id, itemInstance_id, quantityDelta)
FIELDS(ItemTxResponse, txOutput)
FIELDS(ItemTxResponse::TxOutputDto, txInstanceOutputs)
FIELDS(ItemTxResponse::TxOutputDto::TxInstanceOutputDto, itemsChanged, itemDeltas, result)
FIELDS(ItemTxParamInput, itemInstance_id, itemSlot_id, itemInstance_itemSlotSequence)
FIELDS(RunItemTxRequest, id, version, itemTxParamInputByItemDefId, runCount)
FIELDS(StartItemTxSystemResponse, itemDefs, itemSlots, itemDef_itemDefTags, itemDefTags, itemTxs,
       itemTx_itemTxTags, itemTxTags, itemTxParams, userItemInstances, serverTimeUTCNow, txHash)
FIELDS(StartItemTxSystemRequest, txHash)
FIELDS(GetInventoryResponse, inventoryItems)
FIELDS(GetInventoryRequest)
FIELDS(UpdateItemSlotRequest, itemIdToSlotIdMap, itemIdToSlotSequenceMap)
FIELDS(ItemTxRequest)
FIELDS(SlotTx, SlotId, SlotSequence)
FIELDS(SlotTxDto, slotTx)

void Update(ItemInstanceDto& instance, const ItemInstanceDto& other) {
    const bool isDestroyed = instance.isDestroyed;
    instance = other;
    instance.isDestroyed = isDestroyed;
}

ItemInstanceDto Clone(const ItemInstanceDto& instance) {
    ItemInstanceDto copy = instance;
    copy.isDestroyed = false;
    return copy;
}

bool IsSuccessful(ItemTxResult result) {
    return result == ItemTxResult::Success || (result >= ItemTxResult::Warning_MinDefQuantityReached &&
                                               result <= ItemTxResult::Warning_MaxInstLevelReached);
}

std::int32_t GetQuantityByItemDefID(const GetInventoryResponse& inventory, std::int64_t itemDefId) {
    const ItemInstanceDto* const found =
        FindBy(inventory.inventoryItems, &ItemInstanceDto::itemDef_id, itemDefId);
    return found ? found->quantity : 0;
}

}  // namespace bingo
