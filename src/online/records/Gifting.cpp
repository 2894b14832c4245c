#include "online/records/Gifting.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(GiftDefDto, id, name, itemDef_id, quantity, onReceiptRecipient_itemTx_id, onReceiptSender_itemTx_id,
       unlockedBy_itemDef_id, timeUntilExpired, requiresGiftCard, meta)
FIELDS(GiftDefTagDto, id, name)
FIELDS(GiftDef_giftDefTagDto, id, giftDef_id, giftDefTag_id)
FIELDS(GiftThrottleDto, id, giftDef_id, waitTimeGift, waitTimeRequest)
FIELDS(GiftThrottleTagDto, id, name)
FIELDS(GiftThrottle_giftThrottleTagDto, id, giftThrottle_id, giftThrottleTag_id)
FIELDS(GiftBackDto, id, in_giftDef_id, out_giftDef_id)
FIELDS(GiftInstanceDto, id, sender_user_id, recipient_user_id, giftDef_id, quantity, timeSent, timeReceived,
       timeExpired, isConsumed, isRequest, isGiftFromAdmin, message, meta)
FIELDS(GiftCardDto, id, user_id, giftDef_id, quantity)
FIELDS(GiftRecentHistoryDto, id, from_user_id, to_user_id, giftDef_id, isRequest, timeSent)
FIELDS(RefreshGiftingSystemResponse, result, gifts, giftSenders, giftCards, giftHistory)
FIELDS(RefreshGiftingSystemRequest)
FIELDS(StartGiftingSystemResponse, result, giftDefs, giftDefTags, giftDef_giftDefTags, giftThrottles,
       giftThrottleTags, giftThrottle_giftThrottleTags, giftBacks, gifts)
FIELDS(StartGiftingSystemRequest)
FIELDS(SendGiftDto, giftDef_id, to_user_id, isRequest, message, meta)
FIELDS(SendGiftCardDto, user_id, giftCard_id, message, meta)
FIELDS(GiftResultDto, result, timeUntilNextSend)
FIELDS(SendGiftResponse, updatedGiftCards, perGiftResults, perGiftCardResults)
FIELDS(SendGiftRequest, gifts, giftCards)
FIELDS(CollectGiftResponse, results, collectedGiftInstances, itemTxOutputs, recovery)
FIELDS(CollectGiftRequest, giftInstanceIds)
FIELDS(CollectAndGiftBackResponse, collectionResponse, giftingResponse)
FIELDS(CollectGiftAndGiftBackRequest, giftInstanceIds, giftsSentBack)
FIELDS(IgnoreGiftResponse, results)
FIELDS(IgnoreGiftRequest, giftInstanceIds)
FIELDS(SendCollectIgnoreResponse, ignoreGiftResponse, collectGiftResponse, consumedGiftRequests,
       giftResultsFromGiftRequests, collectAndGiftBackResponse, sendGiftResponse, refreshResponse)
FIELDS(SendCollectIgnoreRequest, ignoreGiftRequest, collectGiftRequest, giftRequestsToConsume, requestedGifts,
       collectAndGiftBackRequest, sendGifts)
FIELDS(ListGiftDefsResponse, giftDefs)
FIELDS(ListGiftDefsRequest)

}  // namespace bingo
