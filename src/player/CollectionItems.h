#pragma once
#include <map>

#include "online/records/BnMatch.h"

namespace bingo {

class IBingoInventory;
class IPowerPlayData;
class InventoryTools;

// The characters, and the collection items that rescue them. A character is an item too: it is found once the
// player has it, and rescued from level 1 on.
class CollectionItems {
  public:
    using Ids = std::vector<std::int64_t>;

    CollectionItems(const IBingoInventory& inventory, const InventoryTools& tools, const IPowerPlayData& data)
        : _inventory(inventory), _tools(tools), _data(data) {}

    void UpdateCache();  // call this whenever the services have changed items; the first call makes the lists

    const std::vector<ItemDefDto>& GetCharacterList() const { return _characters; }
    int GetCharacterCount() const { return int(_characters.size()); }
    CharacterState GetCharacterState(std::int64_t characterId) const;
    int GetCharacterCountByCharacterState(CharacterState state) const;  // as of the last update
    Ids GetCharacterIds(CharacterState state) const;

    const Ids* GetCollectionItemsForCharacter(std::int64_t characterId) const;   // null if unknown
    std::int64_t GetCharacterIdForCollectionItem(std::int64_t itemDefId) const;  // 0 if none
    const Ids* GetMatchingCollectionItems(std::int64_t itemDefId) const;         // all items of its character
    int GetCollectedCount(const Ids& itemDefIds) const;

    static std::int64_t CharacterIdToRescueTxId(std::int64_t characterId) { return characterId; }
    std::int64_t GetRescueRewardForCharacter(std::int64_t characterId) const;  // diamonds
    std::int64_t GetPurchaseItemTxIdForItemDef(std::int64_t itemDefId) const;  // 0: not for sale

    // Keys of texts
    static std::string GetCharacterNameKey(std::int64_t characterId);
    static std::string GetCharacterInfoKey(std::int64_t characterId);
    static std::string GetCharacterBreedNameKey(std::int64_t characterId);
    static std::string GetCharacterBreedInfoKey(std::int64_t characterId);
    static std::string GetCollectionItemNameKey(std::int64_t itemDefId);
    std::string GetCharacterPowerPlayPrefixKey(std::int64_t characterId) const;  // its text has a [name]
    std::string GetCharacterPowerPlayDescriptionKey(std::int64_t characterId) const;

    bool HasActivePowerPlay(std::int64_t characterId) const;  // one that the player triggers

  private:
    const IBingoInventory& _inventory;
    const InventoryTools& _tools;
    const IPowerPlayData& _data;
    std::vector<ItemDefDto> _characters;
    std::map<std::int64_t, Ids> _itemsByCharacterId;
    std::map<CharacterState, int> _countByState;
    bool _isBuilt = false;
};

}  // namespace bingo
