#pragma once
#include <cstdint>
#include <optional>
#include <vector>

namespace bingo {

class BingoPreferences;
class CollectionItems;
class IBingoInventory;

// The characters that the player takes into a match, one per slot. An id of 0 is an empty slot; later
// characters keep their slots.
class CharacterTeam {
  public:
    CharacterTeam(const IBingoInventory& inventory, const CollectionItems& characters,
                  BingoPreferences& preferences, const char* preferencesKey = "user.SelectedCharacters")
        : _inventory(inventory), _characters(characters), _preferences(preferences), _key(preferencesKey) {}
    virtual ~CharacterTeam() = default;

    void Reset() { _selected.clear(); }
    void Load();  // the saved team, up to the first empty slot or member that can't play
    void Fill();  // the free slots after the last member, in the order of the collection
    void Save() const;

    const std::vector<std::int64_t>& GetSelected() const { return _selected; }
    bool Contains(std::int64_t characterId) const;
    std::optional<std::int64_t> TryGetSelection(int slotIndex) const;

    // Returns false for a locked slot, and for an unselectable character unless it replaces an entry.
    bool TrySetSelection(int slotIndex, std::int64_t characterId);

    virtual std::int64_t GetSlotsAvailable() const;
    virtual bool IsSelectable(std::int64_t characterId) const;  // rescued, with an active power play
    bool IsSlotLocked(int slotIndex) const { return slotIndex >= GetSlotsAvailable(); }
    virtual bool IsSelectionLocked(int slotIndex) const { return IsSlotLocked(slotIndex); }

  protected:
    std::vector<std::int64_t> _selected;

  private:
    const IBingoInventory& _inventory;
    const CollectionItems& _characters;
    BingoPreferences& _preferences;
    const char* _key;
};

// The team for a room of a timed event that prescribes some of its members, or the number of slots.
class CharacterTeamEvent : public CharacterTeam {
  public:
    CharacterTeamEvent(const IBingoInventory& inventory, const CollectionItems& characters,
                       BingoPreferences& preferences)
        : CharacterTeam(inventory, characters, preferences, "user.SelectedCharactersEvent") {}

    // Sets, fills and saves the team. A negative slot count means the slots that the player owns.
    void Setup(std::vector<std::int64_t> fixedCharacterIds, std::int64_t fixedSlotCount);

    std::int64_t GetSlotsAvailable() const override { return _slotCount; }
    bool IsSelectable(std::int64_t characterId) const override;
    bool IsSelectionLocked(int slotIndex) const override;

  private:
    bool IsFixed(std::int64_t characterId) const;

    std::vector<std::int64_t> _fixed;
    std::int64_t _slotCount = 0;
};

}  // namespace bingo
