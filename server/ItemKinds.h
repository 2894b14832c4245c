#pragma once
#include "online/records/BnCommon.h"

namespace bingo {

// Characters and collection items each have a thousand ids. ServerContent knows which of them exist.

constexpr bool IsCharacter(std::int64_t itemDefId) {
    return itemDefId / 1000 * 1000 == BnItemDefIdOffset::CHARACTER_OFFSET;
}

constexpr bool IsCollectionItem(std::int64_t itemDefId) {
    return itemDefId / 1000 * 1000 == BnItemDefIdOffset::COLLECTION_OFFSET;
}

}  // namespace bingo
