#include "online/records/BnGacha.h"

#include <algorithm>

#include "foundation/fields/Fields.h"
#include "online/records/BnMatch.h"

namespace bingo {

FIELDS(BnGachaItemDto, id, itemDefId, quantity)
FIELDS(BnGachaRewardResponse, Result, TxOutputCost, TxOutputReward, TargetSection, WheelLayoutIndex,
       GachaItem)
FIELDS(BnGachaRewardRequest, CharacterId, SpinCostTxId, WheelLayoutIndex)

std::int32_t BnGachaTools::GetOffsetForTableEntryId(std::int64_t entryId) {
    if (entryId < 0)
        return GachaCollectionWheelOffset::SIX_ITEMS;
    const auto hundreds = static_cast<std::int32_t>(std::min<std::int64_t>(entryId / 100, 6)) * 100;
    return hundreds < GachaCollectionWheelOffset::TWO_ITEMS ? GachaCollectionWheelOffset::CHARACTER
                                                            : hundreds;
}

std::int32_t BnGachaTools::GetWheelLayoutIndexForCollectionItemCount(std::int32_t collectionItemCount) {
    const bool hasLayout = collectionItemCount >= 2 && collectionItemCount <= CollectionItemMax;
    return hasLayout ? collectionItemCount * 100 : GachaCollectionWheelOffset::CHARACTER;
}

std::int32_t BnGachaTools::GetWheelLayoutIndex(CharacterState state, std::int32_t collectionItemCount) {
    return state == CharacterState::Lost ? GachaCollectionWheelOffset::CHARACTER
                                         : GetWheelLayoutIndexForCollectionItemCount(collectionItemCount);
}

BnGachaTools::Layouts BnGachaTools::WheelLayoutCollection(const List<BnGachaItemDto>& gachaItems) {
    Layouts layouts;
    for (const BnGachaItemDto& item : gachaItems)
        layouts[GetOffsetForTableEntryId(item.id)].push_back(item);
    return layouts;
}

}  // namespace bingo
