#include "online/clients/BnGiftingClient.h"

namespace bingo {

ServiceRequest<BnGiftCollectionItemResponse> BnGiftingClient::SendFromInventory(
    const List<SendGiftDto>& sendGifts) {
    return CallAndApply(BnGiftCollectionItemRequest{sendGifts}, &BnGiftCollectionItemResponse::TxOutput);
}

}  // namespace bingo
