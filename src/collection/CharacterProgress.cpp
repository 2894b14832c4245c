#include "collection/CharacterProgress.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <set>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/WorldStateKeys.h"
#include "online/clients/StaticData.h"
#include "player/CollectionItems.h"

namespace bingo {

CharacterProgress CharacterProgress::Of(std::int64_t characterId) {
    const CollectionItems& characters = *BingoService::CollectionItems;
    const BingoLocalization& texts = *BingoService::Localization;
    CharacterProgress character{
        .Id = characterId,
        .State = characters.GetCharacterState(characterId),
        .Name = texts.Get(CollectionItems::GetCharacterNameKey(characterId)),
        .Breed = texts.Get(CollectionItems::GetCharacterBreedNameKey(characterId)),
        .Info = texts.Get(CollectionItems::GetCharacterInfoKey(characterId)),
        .BreedInfo = texts.Get(CollectionItems::GetCharacterBreedInfoKey(characterId))};

    if (const CollectionItems::Ids* const items = characters.GetCollectionItemsForCharacter(characterId))
        character.Items = *items;
    character.OwnedCount = characters.GetCollectedCount(character.Items);
    std::set<std::int64_t> rooms;  // a room may give several items
    for (const std::int64_t item : character.Items)
        rooms.insert(BingoService::Data->GetRoomRewardRoom(item));
    character.Availability =
        texts.Get(rooms.size() == 1 ? "CharacterInfo_Availability_S" : "CharacterInfo_Availability",
                  {{"[level]", fmt::format("{}", fmt::join(rooms, ", "))}});
    if (const std::int64_t diamonds = characters.GetRescueRewardForCharacter(characterId); diamonds > 0)
        character.Reward = fmt::format("{} {}", diamonds, texts.Get("Currency_Diamonds"));

    character.HasActivePowerPlay = characters.HasActivePowerPlay(characterId);
    character.PowerPlayPrefix = character.GetText(characters.GetCharacterPowerPlayPrefixKey(characterId));
    character.PowerPlayDescription = texts.Get(characters.GetCharacterPowerPlayDescriptionKey(characterId));
    return character;
}

std::string CharacterProgress::GetText(const std::string& key) const {
    return BingoService::Localization->Get(key, {{"[name]", Name}, {"[breed]", ToLower(Breed)}});
}

std::int64_t GetLastViewedCharacterId() {
    return BingoService::WorldState->GetEntry(WorldStateKeys::LAST_VIEWED_CHARACTER_ID,
                                              BnItemDefIdOffset::CHARACTER_OFFSET);
}

void SetLastViewedCharacterId(std::int64_t characterId) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::LAST_VIEWED_CHARACTER_ID, characterId);
}

}  // namespace bingo
