#pragma once
#include "online/records/Gifting.h"

namespace bingo {

// Gives away what the player himself has collected.
struct BnGiftCollectionItemResponse {
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    std::shared_ptr<bingo::SendGiftResponse> SendGiftResponse;
};
struct BnGiftCollectionItemRequest {
    using Route = Post<"/bnGiftCollectionItem", BnGiftCollectionItemResponse>;
    List<SendGiftDto> Gifts;
};

}  // namespace bingo
