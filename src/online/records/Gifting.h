#pragma once
#include "online/records/ItemTx.h"
#include "online/records/UserDto.h"
#include "online/request/Route.h"

namespace bingo {

// Gifts between players, and their mailbox.

ENUM(GiftResult, Success, Failed_ThrottleTimeNotExpired, Failed_SameRecipient, Failed_SendGift,
     Failed_SendToSelf, Failed_SendUnconsumedByrecipient, Failed_SendToInvalidUser, Failed_SendLockedItem,
     Failed_Collect, Failed_CollectInvalid, Failed_CollectExpired, Failed_CollectInvalidUser, Failed_Refresh,
     Failed_RequiresGiftCard, Failed_SystemStart, Failed_GiftIgnore, Failed_SendGiftCard,
     Failed_SendGiftCardNoneLeft, Failed_SendGiftCardTooMany, Failed_GiftBack, Failed_InvalidGiftDef,
     Warning_Partial_Success, Failed_CollectTransactionFailure, Failed_CollectNoGifts)

// The kinds of gifts.

struct GiftDefDto {
    std::int64_t id = 0;
    Text name;
    std::optional<std::int64_t> itemDef_id;
    std::int32_t quantity = 0;
    std::optional<std::int64_t> onReceiptRecipient_itemTx_id;  // run when the gift is collected
    std::optional<std::int64_t> onReceiptSender_itemTx_id;
    std::optional<std::int64_t> unlockedBy_itemDef_id;  // an item that the sender must own
    std::optional<std::int32_t> timeUntilExpired;
    bool requiresGiftCard = false;
    Text meta;
};
struct GiftDefTagDto {
    std::int64_t id = 0;
    Text name;
};
struct GiftDef_giftDefTagDto {
    std::int64_t id = 0;
    std::int64_t giftDef_id = 0;
    std::int64_t giftDefTag_id = 0;
};

// The seconds that a player has to wait, at least, before sending a friend the same gift or request again.
struct GiftThrottleDto {
    std::int64_t id = 0;
    std::optional<std::int64_t> giftDef_id;
    std::int32_t waitTimeGift = 0;
    std::int32_t waitTimeRequest = 0;
};
struct GiftThrottleTagDto {
    std::int64_t id = 0;
    Text name;
};
struct GiftThrottle_giftThrottleTagDto {
    std::int64_t id = 0;
    std::optional<std::int64_t> giftThrottle_id;
    std::optional<std::int64_t> giftThrottleTag_id;
};

// The gift to send back for a received one.
struct GiftBackDto {
    std::int64_t id = 0;
    std::optional<std::int64_t> in_giftDef_id;
    std::optional<std::int64_t> out_giftDef_id;
};

// The mailbox.

struct GiftInstanceDto {
    std::int64_t id = 0;
    std::int64_t sender_user_id = 0;
    std::int64_t recipient_user_id = 0;
    std::int64_t giftDef_id = 0;
    std::int32_t quantity = 0;
    std::optional<Date> timeSent;
    std::optional<Date> timeReceived;
    std::optional<Date> timeExpired;
    bool isConsumed = false;
    bool isRequest = false;  // the sender asks for the gift
    bool isGiftFromAdmin = false;
    Text message;
    Text meta;
};
struct GiftCardDto {
    std::int64_t id = 0;
    std::int64_t user_id = 0;
    std::int64_t giftDef_id = 0;
    std::int32_t quantity = 0;
};
struct GiftRecentHistoryDto {
    std::int64_t id = 0;
    std::int64_t from_user_id = 0;
    std::int64_t to_user_id = 0;
    std::optional<std::int64_t> giftDef_id;
    bool isRequest = false;
    std::optional<Date> timeSent;
};

struct RefreshGiftingSystemResponse {
    GiftResult result = GiftResult::Success;
    List<GiftInstanceDto> gifts;
    List<UserInfo> giftSenders;
    List<GiftCardDto> giftCards;
    List<GiftRecentHistoryDto> giftHistory;
};
struct RefreshGiftingSystemRequest {
    using Route = Post<"/refreshGiftSystem", RefreshGiftingSystemResponse>;
};

struct StartGiftingSystemResponse {
    GiftResult result = GiftResult::Success;
    List<GiftDefDto> giftDefs;
    List<GiftDefTagDto> giftDefTags;
    List<GiftDef_giftDefTagDto> giftDef_giftDefTags;
    List<GiftThrottleDto> giftThrottles;
    List<GiftThrottleTagDto> giftThrottleTags;
    List<GiftThrottle_giftThrottleTagDto> giftThrottle_giftThrottleTags;
    List<GiftBackDto> giftBacks;
    std::shared_ptr<RefreshGiftingSystemResponse> gifts;
};
struct StartGiftingSystemRequest {
    using Route = Post<"/startGiftingSystem", StartGiftingSystemResponse>;
};

// Sending, collecting and ignoring gifts.

struct SendGiftDto {
    std::int64_t giftDef_id = 0;
    std::int64_t to_user_id = 0;
    bool isRequest = false;
    Text message;
    Text meta;
};
struct SendGiftCardDto {
    std::int64_t user_id = 0;  // the recipient
    std::int64_t giftCard_id = 0;
    Text message;
    Text meta;
};
struct GiftResultDto {
    GiftResult result = GiftResult::Success;
    std::int32_t timeUntilNextSend = 0;  // in seconds
};
struct SendGiftResponse {
    List<GiftCardDto> updatedGiftCards;
    List<GiftResultDto> perGiftResults;  // in the order of the request, like the next
    List<GiftResultDto> perGiftCardResults;
};
struct SendGiftRequest {
    using Route = Post<"/sendGift", SendGiftResponse>;
    List<SendGiftDto> gifts;
    List<SendGiftCardDto> giftCards;
};

struct CollectGiftResponse {
    List<GiftResult> results;  // in the order of the request
    List<std::int64_t> collectedGiftInstances;
    List<ItemTxResponse::TxOutputDto> itemTxOutputs;
    List<ItemTxResponse::TxOutputDto> recovery;  // applied after itemTxOutputs
};
struct CollectGiftRequest {
    using Route = Post<"/collectGift", CollectGiftResponse>;
    List<std::int64_t> giftInstanceIds;
};

struct CollectAndGiftBackResponse {
    std::shared_ptr<CollectGiftResponse> collectionResponse;
    std::shared_ptr<SendGiftResponse> giftingResponse;
};
struct CollectGiftAndGiftBackRequest {
    using Route = Post<"/collectGiftAndGiftBack", CollectAndGiftBackResponse>;
    List<std::int64_t> giftInstanceIds;
    List<SendGiftDto> giftsSentBack;
};

struct IgnoreGiftResponse {
    List<GiftResult> results;
};
struct IgnoreGiftRequest {
    using Route = Post<"/ignoreGift", IgnoreGiftResponse>;
    List<std::int64_t> giftInstanceIds;
};

// Sends, collects and ignores gifts in one request.
struct SendCollectIgnoreResponse {
    std::shared_ptr<IgnoreGiftResponse> ignoreGiftResponse;
    std::shared_ptr<CollectGiftResponse> collectGiftResponse;
    std::shared_ptr<CollectGiftResponse> consumedGiftRequests;
    std::shared_ptr<SendGiftResponse> giftResultsFromGiftRequests;
    std::shared_ptr<CollectAndGiftBackResponse> collectAndGiftBackResponse;
    std::shared_ptr<SendGiftResponse> sendGiftResponse;
    std::shared_ptr<RefreshGiftingSystemResponse> refreshResponse;  // the mailbox as it is now
};
struct SendCollectIgnoreRequest {
    using Route = Post<"/SendCollectIgnoreGifts", SendCollectIgnoreResponse>;
    std::shared_ptr<IgnoreGiftRequest> ignoreGiftRequest;
    std::shared_ptr<CollectGiftRequest> collectGiftRequest;
    std::shared_ptr<CollectGiftRequest> giftRequestsToConsume;  // requests for gifts that the player answers
    std::shared_ptr<SendGiftRequest> requestedGifts;            // the gifts that the player sends in answer
    std::shared_ptr<CollectGiftAndGiftBackRequest> collectAndGiftBackRequest;
    std::shared_ptr<SendGiftRequest> sendGifts;
};

struct ListGiftDefsResponse {
    List<GiftDefDto> giftDefs;
};
struct ListGiftDefsRequest {
    using Route = Post<"/admin/listGiftDefs/", ListGiftDefsResponse>;
};

}  // namespace bingo
