#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

struct RewardTableDto {
    std::int64_t id = 0;
    Text name;
};
struct RewardTableEntryDto {
    std::int64_t id = 0;
    std::int64_t rewardTable_id = 0;
    std::int32_t weight = 0;
    std::int64_t itemDef_id = 0;
    std::int32_t quantity = 0;
};

}  // namespace bingo
