#include "online/request/BnGifting.h"

#include "foundation/Fields.h"

namespace bingo {

FIELDS(BnGiftCollectionItemResponse, TxOutput, SendGiftResponse)
FIELDS(BnGiftCollectionItemRequest, Gifts)

}  // namespace bingo
