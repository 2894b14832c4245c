#pragma once
#include "online/records/ItemTx.h"

namespace bingo {

// A gift to all players.
struct BulkGiftDto {
    std::int64_t id = 0;
    std::int64_t itemTx_id = 0;
    std::int32_t itemTxRunCount = 0;
    Date dateStart;
    Date dateEnd;
    Text meta;  // a BulkGiftMeta
    std::shared_ptr<ItemTxResponse::TxOutputDto> itemTxOutput;
};
struct BulkGiftMeta {
    Text message;
};
struct CollectBulkGiftsResponse {
    List<BulkGiftDto> giftsCollected;
};

}  // namespace bingo
