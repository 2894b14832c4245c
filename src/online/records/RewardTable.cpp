#include "online/records/RewardTable.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(RewardTableDto, id, name)
FIELDS(RewardTableEntryDto, id, rewardTable_id, weight, itemDef_id, quantity)

}  // namespace bingo
