#pragma once
#include "online/records/BnGacha.h"
#include "online/records/BnSocialPlatform.h"
#include "online/records/BnStaticRows.h"
#include "online/records/Gifting.h"
#include "online/records/ItemTx.h"
#include "online/request/Route.h"

namespace bingo {

// The tables that define the game. The start response contains them unless the game has a current copy.
struct BnStaticDataDto {
    static constexpr std::int32_t VersionInvalid = 0, VersionDefault = 3855, FormatCurrent = 1;

    std::int32_t version = 0;
    std::int32_t format = 0;  // the version.Code of the game that stored it
    List<BnRoomDto> bnRoom;
    List<BnRoomTuningDto> bnRoomTuning;
    List<BnRoomRequirementDto> bnRoomRequirement;
    List<BnRoomRewardDto> bnRoomReward;
    List<BnRoomCostDto> bnRoomCost;
    List<BnSettingDto> bnSetting;
    List<BnPowerPlayDto> bnPowerPlay;
    List<BnGachaItemDto> bnGachaItem;
    List<BnSquarePatternDto> bnSquarePattern;
    List<BnBehaviourDto> bnBehaviour;
    List<BnBehaviourTreeDto> bnBehaviourTree;
    List<BnTutorialDto> bnTutorial;
    List<BnGameplayTipDto> bnGameplayTip;
    List<BnSocialPlatformDto> bnSocialPlatform;
    List<BnSocialPlatformStatDefDto> bnSocialPlatformStatDef;
    List<BnSocialPlatformStatMapDto> bnSocialPlatformStatMap;
    List<ItemDefDto> itemDefs;
    List<ItemDef_itemDefTagDto> itemDef_itemDefTags;
    List<ItemDefTagDto> itemDefTags;
    List<ItemSlotDto> itemSlots;
    List<ItemTxDto> itemTxs;
    List<ItemTx_itemTxTagDto> itemTx_itemTxTags;
    List<ItemTxTagDto> itemTxTags;
    List<ItemTxParamDto> itemTxParams;
    List<GiftDefDto> giftDefs;
    List<GiftDefTagDto> giftDefTags;
    List<GiftDef_giftDefTagDto> giftDef_giftDefTags;
    List<GiftThrottleDto> giftThrottles;
    List<GiftThrottleTagDto> giftThrottleTags;
    List<GiftThrottle_giftThrottleTagDto> giftThrottle_giftThrottleTags;
    List<GiftBackDto> giftBacks;
};

struct BnStaticDataResponse {
    std::shared_ptr<BnStaticDataDto> StaticData;  // absent if the game's copy is current
};
struct BnStaticDataRequest {
    using Route = Get<"/bnstart/static", BnStaticDataResponse>;
    std::int32_t Version = 0;  // of the game's copy; 0 without one
    std::int32_t Format = 0;
    Text RoomAbSegment;
};

}  // namespace bingo
