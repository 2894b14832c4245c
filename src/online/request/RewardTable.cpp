#include "online/request/RewardTable.h"

#include "foundation/Fields.h"

namespace bingo {

FIELDS(RewardTableDto, id, name)
FIELDS(RewardTableEntryDto, id, rewardTable_id, weight, itemDef_id, quantity)

}  // namespace bingo
