#pragma once
#include "online/records/Gifting.h"

namespace bingo {

// Gives collection items to friends, or asks friends for some.
struct BnGiftCollectionItemResponse {
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    std::shared_ptr<bingo::SendGiftResponse> SendGiftResponse;
};
struct BnGiftCollectionItemRequest {
    using Route = Post<"/bnGiftCollectionItem", BnGiftCollectionItemResponse>;
    List<SendGiftDto> Gifts;
};

}  // namespace bingo
