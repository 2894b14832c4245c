#include "online/records/BulkGift.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BulkGiftDto, id, itemTx_id, itemTxRunCount, dateStart, dateEnd, meta, itemTxOutput)
FIELDS(BulkGiftMeta, message)
FIELDS(CollectBulkGiftsResponse, giftsCollected)

}  // namespace bingo
