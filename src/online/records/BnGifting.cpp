#include "online/records/BnGifting.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnGiftCollectionItemResponse, TxOutput, SendGiftResponse)
FIELDS(BnGiftCollectionItemRequest, Gifts)

}  // namespace bingo
