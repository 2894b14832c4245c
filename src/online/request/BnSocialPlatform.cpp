#include "online/request/BnSocialPlatform.h"

#include <algorithm>

#include "foundation/Fields.h"

namespace bingo {

FIELDS(BnSocialPlatformDto, id, name)
FIELDS(BnSocialPlatformStatDefDto, id, bnSocialPlatform_id, key, limitMin, limitMax, meta)
FIELDS(BnSocialPlatformStatMapDto, id, name, bnSocialPlatformStatDef_id)
FIELDS(BnSocialPlatformStats, Ids, Values)
FIELDS(BnSocialPlatformValues, Names, Values)
FIELDS(BnSocialPlatformStatUpdateResponse, StatsChanged)
FIELDS(BnSocialPlatformStatUpdateRequest, GameCenterId, Values)
FIELDS(BnSocialPlatformStatUserResponse, Stats)
FIELDS(BnSocialPlatformStatUserRequest)

Map<std::int64_t, std::int64_t> Zip(const BnSocialPlatformStats& stats) {
    Map<std::int64_t, std::int64_t> values;
    for (std::size_t i = 0; i < std::min(stats.Ids.size(), stats.Values.size()); ++i)
        values[stats.Ids[i]] = stats.Values[i];
    return values;
}

}  // namespace bingo
