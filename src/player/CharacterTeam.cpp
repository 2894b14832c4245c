#include "player/CharacterTeam.h"

#include <algorithm>

#include "app/settings/BingoPreferences.h"
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "player/CollectionItems.h"
#include "player/IBingoInventory.h"

namespace bingo {

constexpr int SlotCountMax = CharacterTeamDefines::TeamSlotQuantityMax;

void CharacterTeam::Load() {
    Reset();
    List<std::int32_t> saved;
    try {
        saved = FromJson<List<std::int32_t>>(_preferences.Get<Text>(_key, "[]"));
    } catch (const std::exception& error) {
        LogWarning(std::string(_key) + " is dropped: " + error.what());
    }
    for (int slotIndex = 0; slotIndex < SlotCountMax && slotIndex < std::ssize(saved); ++slotIndex)
        if (Contains(saved[slotIndex]) || !TrySetSelection(slotIndex, saved[slotIndex]))
            return;
}

void CharacterTeam::Fill() {
    for (const ItemDefDto& character : _characters.GetCharacterList())
        if (std::ssize(_selected) < GetSlotsAvailable() && IsSelectable(character.id) &&
            !Contains(character.id))
            _selected.push_back(character.id);
}

void CharacterTeam::Save() const {
    _preferences.Set(_key, ToJson(List<std::int64_t>(_selected)));
}

bool CharacterTeam::Contains(std::int64_t characterId) const {
    return std::ranges::count(_selected, characterId) > 0;
}

std::optional<std::int64_t> CharacterTeam::TryGetSelection(int slotIndex) const {
    if (slotIndex < 0 || slotIndex >= std::ssize(_selected))
        return std::nullopt;
    return _selected[slotIndex];
}

bool CharacterTeam::TrySetSelection(int slotIndex, std::int64_t characterId) {
    if (slotIndex < 0 || IsSlotLocked(slotIndex))
        return false;
    if (slotIndex >= std::ssize(_selected)) {
        if (!IsSelectable(characterId))
            return false;
        _selected.resize(slotIndex + 1);
    }
    _selected[slotIndex] = characterId;
    return true;
}

std::int64_t CharacterTeam::GetSlotsAvailable() const {
    return _inventory.GetQuantity(BnItemDefId::TeamSlot);
}

bool CharacterTeam::IsSelectable(std::int64_t characterId) const {
    return _characters.HasActivePowerPlay(characterId) &&
           _characters.GetCharacterState(characterId) == CharacterState::Rescued;
}

// --- In an event ---

void CharacterTeamEvent::Setup(std::vector<std::int64_t> fixedCharacterIds, std::int64_t fixedSlotCount) {
    _fixed = std::move(fixedCharacterIds);
    _slotCount = std::clamp<std::int64_t>(
        fixedSlotCount < 0 ? CharacterTeam::GetSlotsAvailable() : fixedSlotCount, 0, SlotCountMax);

    _selected.assign(_fixed.size(), 0);
    for (int slotIndex = 0; slotIndex < std::ssize(_fixed); ++slotIndex)
        TrySetSelection(slotIndex, _fixed[slotIndex]);
    Fill();
    Save();
}

bool CharacterTeamEvent::IsSelectable(std::int64_t characterId) const {
    return CharacterTeam::IsSelectable(characterId) && !IsFixed(characterId);
}

bool CharacterTeamEvent::IsSelectionLocked(int slotIndex) const {
    const std::optional<std::int64_t> member = TryGetSelection(slotIndex);
    return IsSlotLocked(slotIndex) || (member && IsFixed(*member));
}

bool CharacterTeamEvent::IsFixed(std::int64_t characterId) const {
    return std::ranges::count(_fixed, characterId) > 0;
}

}  // namespace bingo
