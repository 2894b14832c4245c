#include "online/records/BnStaticData.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnStaticDataDto, version, format, bnRoom, bnRoomTuning, bnRoomRequirement, bnRoomReward, bnRoomCost,
       bnSetting, bnPowerPlay, bnGachaItem, bnSquarePattern, bnBehaviour, bnBehaviourTree, bnTutorial,
       bnGameplayTip, bnSocialPlatform, bnSocialPlatformStatDef, bnSocialPlatformStatMap, itemDefs,
       itemDef_itemDefTags, itemDefTags, itemSlots, itemTxs, itemTx_itemTxTags, itemTxTags, itemTxParams,
       giftDefs, giftDefTags, giftDef_giftDefTags, giftThrottles, giftThrottleTags,
       giftThrottle_giftThrottleTags, giftBacks)
FIELDS(BnStaticDataResponse, StaticData)
FIELDS(BnStaticDataRequest, Version, Format, RoomAbSegment)

}  // namespace bingo
