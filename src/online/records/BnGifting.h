#pragma once
#include "online/records/Gifting.h"

namespace bingo {

// Sends items from the player's own collection.
struct BnGiftCollectionItemResponse {
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    std::shared_ptr<bingo::SendGiftResponse> SendGiftResponse;
};
struct BnGiftCollectionItemRequest {
    using Route = Post<"/bnGiftCollectionItem", BnGiftCollectionItemResponse>;
    List<SendGiftDto> Gifts;
};

}  // namespace bingo
