#include "online/records/BnSocialPlatform.h"

#include <algorithm>

#include "foundation/fields/Fields.h"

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

}  // namespace bingo
