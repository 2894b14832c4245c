#include "player/CollectionItems.h"

#include <algorithm>
#include <utility>

#include "online/clients/IPowerPlayData.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"

namespace bingo {

void CollectionItems::UpdateCache() {
    if (!std::exchange(_isBuilt, true)) {
        _characters = _tools.GetAllItemDefsWithTag(BnItemDefTag::Character);
        for (const ItemDefDto& character : _characters) {
            Ids items;
            for (const ItemTxParamDto& line : _tools.GetTxParamsByTxId(CharacterIdToRescueTxId(character.id)))
                if (line.in_ItemDef_id >= BnItemDefIdOffset::COLLECTION_OFFSET)
                    items.push_back(line.in_ItemDef_id);
            _itemsByCharacterId[character.id] = std::move(items);
        }
    }
    _countByState.clear();
    for (const ItemDefDto& character : _characters)
        ++_countByState[GetCharacterState(character.id)];
}

// --- Characters ---

CharacterState CollectionItems::GetCharacterState(std::int64_t characterId) const {
    if (_inventory.GetQuantity(characterId) <= 0)
        return CharacterState::Lost;
    return _tools.GetLevel(characterId) < 1 ? CharacterState::Found : CharacterState::Rescued;
}

int CollectionItems::GetCharacterCountByCharacterState(CharacterState state) const {
    const auto found = _countByState.find(state);
    return found != _countByState.end() ? found->second : 0;
}

CollectionItems::Ids CollectionItems::GetCharacterIds(CharacterState state) const {
    Ids ids;
    for (const ItemDefDto& character : _characters)
        if (GetCharacterState(character.id) == state)
            ids.push_back(character.id);
    return ids;
}

bool CollectionItems::HasActivePowerPlay(std::int64_t characterId) const {
    const BnPowerPlayDto* const powerPlay = _data.GetPowerPlayByCharacterId(characterId);
    return powerPlay && !powerPlay->isPassive;
}

// --- Collection items ---

const CollectionItems::Ids* CollectionItems::GetCollectionItemsForCharacter(std::int64_t characterId) const {
    const auto found = _itemsByCharacterId.find(characterId);
    return found != _itemsByCharacterId.end() ? &found->second : nullptr;
}

std::int64_t CollectionItems::GetCharacterIdForCollectionItem(std::int64_t itemDefId) const {
    for (const ItemDefDto& character : _characters)
        if (std::ranges::count(_itemsByCharacterId.at(character.id), itemDefId))
            return character.id;
    return 0;
}

const CollectionItems::Ids* CollectionItems::GetMatchingCollectionItems(std::int64_t itemDefId) const {
    return GetCollectionItemsForCharacter(GetCharacterIdForCollectionItem(itemDefId));
}

int CollectionItems::GetCollectedCount(const Ids& itemDefIds) const {
    return int(std::ranges::count_if(itemDefIds, [&](auto id) { return _inventory.HasQuantity(id, 1); }));
}

std::int64_t CollectionItems::GetRescueRewardForCharacter(std::int64_t characterId) const {
    for (const auto& line : _tools.GetListOfEarnedTxParamsByTxId(CharacterIdToRescueTxId(characterId)))
        if (line.in_ItemDef_id == BnItemDefId::SOFT_CURRENCY)
            return line.outChangeQuantity;
    return 0;
}

std::int64_t CollectionItems::GetPurchaseItemTxIdForItemDef(std::int64_t itemDefId) const {
    for (const ItemTxDto& purchase : _tools.GetAllItemTxWithTag(BnItemTxTag::CollectionPurchase))
        if (purchase.itemDef_id == itemDefId)
            return purchase.id;
    return 0;
}

// --- Texts ---

std::string CollectionItems::GetCharacterNameKey(std::int64_t characterId) {
    return "BN_CN_" + std::to_string(characterId);
}

std::string CollectionItems::GetCharacterInfoKey(std::int64_t characterId) {
    return "BN_CI_" + std::to_string(characterId);
}

std::string CollectionItems::GetCharacterBreedNameKey(std::int64_t characterId) {
    return "BN_CBN_" + std::to_string(characterId);
}

std::string CollectionItems::GetCharacterBreedInfoKey(std::int64_t characterId) {
    return "BN_CBI_" + std::to_string(characterId);
}

std::string CollectionItems::GetCollectionItemNameKey(std::int64_t itemDefId) {
    return "BN_IN_" + std::to_string(itemDefId);
}

std::string CollectionItems::GetCharacterPowerPlayPrefixKey(std::int64_t characterId) const {
    return HasActivePowerPlay(characterId) ? "Prefix_PowerPlay" : "Prefix_Passive";
}

std::string CollectionItems::GetCharacterPowerPlayDescriptionKey(std::int64_t characterId) const {
    if (!HasActivePowerPlay(characterId))
        return "BN_Passive_" + std::to_string(characterId);
    return "BN_PN_" + std::to_string(_data.GetPowerPlayByCharacterId(characterId)->id);
}

}  // namespace bingo
