#pragma once
#include "foundation/fields/Fields.h"
#include "online/request/Route.h"

namespace bingo {

// Items, including currencies, are identified by the id of their definition. The services change the player's
// items by transactions, and record the changes that the game makes itself.

// The definitions from the services.

struct ItemDefDto {
    std::int64_t id = 0;
    Text name;
    Text desc;
    bool hidden = false;
    std::int32_t minQuantity = 0;
    std::int32_t maxQuantity = 0;
    std::int32_t minLevel = 0;
    std::int32_t maxLevel = 0;
    bool isSlotRequired = false;
    bool isStackable = false;
    Text meta;
};
struct ItemDefTagDto {
    std::int64_t id = 0;
    Text name;
};
struct ItemDef_itemDefTagDto {
    std::int64_t itemDef_id = 0;
    std::int64_t itemDefTag_id = 0;
};

struct ItemTxDto {
    std::int64_t id = 0;
    std::int64_t itemDef_id = 0;
    std::int64_t itemDefTag_id = 0;
    std::int32_t version = 0;
};
struct ItemTxTagDto {
    std::int64_t id = 0;
    Text name;
};
struct ItemTx_itemTxTagDto {
    std::int64_t itemTx_id = 0;
    std::int64_t itemTxTag_id = 0;
};

// What a transaction requires of one item, and how it changes the item.
struct ItemTxParamDto {
    std::int64_t id = 0;
    std::int64_t itemTx_id = 0;
    std::int64_t in_ItemDef_id = 0;
    std::int64_t in_ItemDefTag_id = 0;  // instead of a definition
    std::int32_t inMinQuantity = 0;
    std::int32_t inMaxQuantity = 0;
    std::int32_t outChangeQuantity = 0;  // negative: taken
    std::int32_t inMinLevel = 0;
    std::int32_t inMaxLevel = 0;
    std::int32_t outChangeLevel = 0;
    std::optional<std::int64_t> outChangeExpiryTimeSeconds;
    std::int64_t outDelay = 0;
};

struct ItemSlotDto {
    std::int64_t id = 0;
    Text name;
    std::optional<std::int32_t> sequenceLimit;
    std::optional<std::int32_t> itemSlotGroup;
    List<std::int32_t> itemDefTagsAllowed;
    std::optional<std::int64_t> expansion_itemSlot_id;
    std::optional<std::int64_t> expansionItemSlotSequence;
};

struct ItemTxScheduleDefDto {
    std::int64_t id = 0;
    std::int64_t itemDef_id = 0;
    std::int32_t level = 0;
    std::int64_t itemSchedule_itemTx_id = 0;
    std::int64_t itemScheduleInterval = 0;
    std::int32_t runCount = 0;
    bool autoCollect = false;
    bool isPortionable = false;
    std::int64_t storage_itemDef_id = 0;
    std::optional<std::int32_t> storageMaxCapcity;
};
struct ItemTxScheduleInstanceDto {
    std::int64_t id = 0;
    std::int64_t parent_itemInstance_id = 0;
    std::int64_t itemTxScheduleDef_id = 0;
    bool enabled = false;
    Date timeToDisable;
    Date timeLastSaved;
};

// The player's items.

struct ItemInstanceDto {
    std::int64_t id = 0;  // -1: created by the game, and unknown to the services
    std::int64_t itemDef_id = 0;
    std::int32_t quantity = 0;
    std::optional<std::int32_t> maxQuantity;
    std::int32_t level = 0;
    std::optional<std::int64_t> itemSlot_id;
    std::int64_t itemSlotSequence = 0;
    Text meta;
    bool isDestroyed = false;
    std::int32_t changeNumber = 0;  // higher is newer
    std::optional<Date> expiryTime;
    Date lastSaved;
};
// Copies everything but isDestroyed from `other`.
void Update(ItemInstanceDto& instance, const ItemInstanceDto& other);
ItemInstanceDto Clone(const ItemInstanceDto& instance);  // with isDestroyed false

struct ItemDelta {
    std::int64_t itemDef_id = 0;
    std::int64_t itemInstance_id = 0;
    std::int32_t quantityDelta = 0;
};

// Running transactions.

ENUM(ItemTxResult, Undefined = -1, Success, Failure_Unknown, Failure_NotAuthorized, Failure_IncorrectVersion,
     Failure_ItemTxNotFound, Failure_ItemTxParamNotFound, Failure_NoItem, Failure_ItemCollision,
     Failure_NoItemSlotFound, Failure_DuplicateItemSlotsFound, Failure_ItemAlreadyInSlot,
     Failure_ItemAlreadyInSlotAndNotStackable, Failure_SpecificItemOrSlotNotFound, Failure_RequirementsNotMet,
     Failure_SlotSequenceNotEmptyAndNotSameItem, Failure_SlotSequenceOutsideOfLimits, Failure_SlotHasNoTags,
     Failure_ItemHasNoTags, Failure_SlotTagsDoNotMatchItemTags, Failure_ItemTxParamDelayed_NotFound,
     Failure_ItemTxParamDelayed_NotEnabled, Failure_ItemTxParamDelayed_NotReady,
     Failure_ItemTxParamDelayed_MultipleRecordsFound, Warning_MinDefQuantityReached,
     Warning_MaxDefQuantityReached, Warning_MinDefLevelReached, Warning_MaxDefLevelReached,
     Warning_MinInstQuantityReached, Warning_MaxInstQuantityReached, Warning_MinInstLevelReached,
     Warning_MaxInstLevelReached, Warning_RequirementsMinQuantityLimitReached,
     Warning_RequirementsMaxQuantityLimitReached, Warning_RequirementsMinLevelLimitReached,
     Warning_RequirementsMaxLevelLimitReached, Warning_ScheduledMaxCapacityLimitReached,
     DataError_TxItem_FoundMultipleTxItemsWithSameId, DataError_TxItem_NoTxParamsFound,
     DataError_TxParam_ItemDefIdAndItemDefTagWereProvided, DataError_TxParam_NoItemDefIdOrItemDefTagProvided,
     DataError_TxParam_NoItemIdFoundFromItemTag, DataError_TxParam_NoItemIdProvidedWithValueChange,
     DataError_ItemInstance_MultipleRecordsFoundForSlotIdAndSlotSequence,
     DataError_Input_ItemInstanceOrSlotIdAndSlotSequenceNotProvided, Failure_OtherItemTxInProgress,
     Failure_ScheduleCollectionTooEarly, Failure_ItemInstanceItemDefMismatch, Failure_NoRoomInSlot,
     Failure_SlotSequenceNotProvided)
// Also returns true if a quantity or level reached a limit of the item.
bool IsSuccessful(ItemTxResult result);

struct ItemTxResponse {
    using Result = ItemTxResult;
    struct TxOutputDto {
        struct TxInstanceOutputDto {
            List<ItemInstanceDto> itemsChanged;  // in their new state
            List<ItemDelta> itemDeltas;
            Result result = Result::Success;
        };
        List<TxInstanceOutputDto> txInstanceOutputs;
    };
    std::shared_ptr<TxOutputDto> txOutput = std::make_shared<TxOutputDto>();
};

// The instance that a parameter applies to, or its slot.
struct ItemTxParamInput {
    std::optional<std::int64_t> itemInstance_id;
    std::optional<std::int64_t> itemSlot_id;
    std::optional<std::int32_t> itemInstance_itemSlotSequence;
};
struct RunItemTxRequest {
    using Route = Post<"/runitx", ItemTxResponse>;
    Text id;  // of the transaction
    std::int32_t version = 0;
    Map<std::int64_t, ItemTxParamInput> itemTxParamInputByItemDefId;
    std::int32_t runCount = 0;
};

// Loading the items.

// Absent lists are unchanged since the sent hashes. Within a BnStartResponse, the definitions are absent: the
// static data has them.
struct StartItemTxSystemResponse {
    List<ItemDefDto> itemDefs;
    List<ItemSlotDto> itemSlots;
    List<ItemDef_itemDefTagDto> itemDef_itemDefTags;
    List<ItemDefTagDto> itemDefTags;
    List<ItemTxDto> itemTxs;
    List<ItemTx_itemTxTagDto> itemTx_itemTxTags;
    List<ItemTxTagDto> itemTxTags;
    List<ItemTxParamDto> itemTxParams;
    List<ItemInstanceDto> userItemInstances;
    Date serverTimeUTCNow;
    Map<std::string, Text> txHash;
};
struct StartItemTxSystemRequest {
    using Route = Get<"/startitxsys", StartItemTxSystemResponse>;
    Map<std::string, Text> txHash;
};

struct GetInventoryResponse {
    List<ItemInstanceDto> inventoryItems;
};
std::int32_t GetQuantityByItemDefID(const GetInventoryResponse& inventory, std::int64_t itemDefId);
struct GetInventoryRequest {
    using Route = Get<"/inv", GetInventoryResponse>;
};

struct UpdateItemSlotRequest {
    using Route = Post<"/updateislot", NoResponse>;
    Map<std::int64_t, std::int64_t> itemIdToSlotIdMap;
    Map<std::int64_t, std::int64_t> itemIdToSlotSequenceMap;
};

struct ItemTxRequest {};
struct SlotTx {
    std::optional<std::int64_t> SlotId;
    std::int64_t SlotSequence = 0;
};
struct SlotTxDto {
    Map<std::int64_t, SlotTx> slotTx;
};

}  // namespace bingo
