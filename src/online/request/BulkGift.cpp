#include "online/request/BulkGift.h"

#include "foundation/Fields.h"

namespace bingo {

FIELDS(BulkGiftDto, id, itemTx_id, itemTxRunCount, dateStart, dateEnd, meta, itemTxOutput)
FIELDS(BulkGiftMeta, message)
FIELDS(CollectBulkGiftsResponse, giftsCollected)

}  // namespace bingo
