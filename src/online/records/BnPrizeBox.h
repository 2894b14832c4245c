#pragma once
#include "online/records/BnCommon.h"
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// Prize boxes in numbered slots, which are opened by waiting or paying.

TEXTS(BnPrizeBoxResult, SUCCESS, FAILED_INVALID_PRODUCT, FAILED_INVALID_SLOT_INDEX, FAILED_INSUFFICIENT_SLOTS,
      FAILED_INSUFFICIENT_FUNDS, FAILED_INSTANCE_LOCKED, FAILED_UNLOCK_PENDING, FAILED_UNLOCK_POLICY,
      FAILED_CONSUME);

struct BnPrizeBoxRewardTypeId {
    static constexpr std::int64_t CurrencyPrimary = 1000, CurrencySecondary = 1001, CollectionItem = 1003;
};

struct BnPrizeBoxDefDto {
    std::int32_t Level = 0;
    std::int64_t MinItemQuantity = 0;
    std::int64_t MaxItemQuantity = 0;
};
struct BnPrizeBoxTierDto {
    std::int64_t Id = 0;
    Text Name;
    std::int32_t Tier = 0;
};
struct BnPrizeBoxUnlockPolicyDto {
    std::int64_t ItemDefId = 0;
    std::int64_t IntervalQuantity = 0;
    std::int32_t IntervalSeconds = 0;
};
struct BnPrizeBoxInstanceDto {
    std::int64_t Id = 0;
    std::int32_t SlotIndex = 0;
    std::optional<Date> DateUnlocked;
    std::shared_ptr<BnPrizeBoxDefDto> DefDto;
    std::shared_ptr<BnPrizeBoxTierDto> TierDto;
    std::shared_ptr<BnPrizeBoxUnlockPolicyDto> UnlockPolicyDto;
};

struct BnPrizeBoxSyncResponse {
    List<BnPrizeBoxInstanceDto> Instances;
};
struct BnPrizeBoxSyncRequest {
    using Route = Post<"/bnPrizeBoxSync", BnPrizeBoxSyncResponse>;
};

struct BnPrizeBoxUnlockResponse {
    Text Result;
    List<BnPrizeBoxInstanceDto> Instances;
};
struct BnPrizeBoxUnlockRequest {
    using Route = Post<"/bnPrizeBoxUnlock", BnPrizeBoxUnlockResponse>;
    Text Ab;
    std::int32_t SlotIndex = 0;
};

struct BnPrizeBoxConsumeResponse {
    Text Result;
    List<BnItemQuantityDto> Rewards;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    List<BnPrizeBoxInstanceDto> Instances;
};
struct BnPrizeBoxConsumeRequest {
    using Route = Post<"/bnPrizeBoxConsume", BnPrizeBoxConsumeResponse>;
    Text Ab;
    std::int32_t SlotIndex = 0;
    bool ProcessUnlockPolicy = false;
};

struct BnPrizeBoxPurchaseResponse {
    Text Result;
    List<BnItemQuantityDto> Rewards;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    List<BnPrizeBoxInstanceDto> Instances;
};
struct BnPrizeBoxPurchaseRequest {
    using Route = Post<"/bnPrizeBoxPurchase", BnPrizeBoxPurchaseResponse>;
    Text Ab;
    Text ProductId;
};

struct BnPrizeBoxAddResponse {
    Text Result;
    std::optional<std::int32_t> SlotIndexChanged;
    List<BnPrizeBoxInstanceDto> Instances;
};
struct BnPrizeBoxAddRequest {
    Text Ab;
};

}  // namespace bingo
