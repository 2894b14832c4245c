#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

// What the windows show of a character, as it is now and in the player's language.
struct CharacterProgress {
    static CharacterProgress Of(std::int64_t characterId);

    std::int64_t Id = 0;
    CharacterState State = CharacterState::Lost;
    std::string Name, Breed;
    std::string Info, BreedInfo;

    std::vector<std::int64_t> Items;  // needed for the rescue
    int OwnedCount = 0;               // distinct Items that the player has
    std::string Availability;         // the rooms where Items are won
    std::string Reward;               // for the rescue: "20 diamonds", or empty

    bool HasActivePowerPlay = false;  // set off by the player, not by itself
    std::string PowerPlayPrefix, PowerPlayDescription;

    // Returns the key's text, with the name and the lower-case breed in place of [name] and [breed].
    std::string GetText(const std::string& key) const;
};

// The character for which the wheels open.
std::int64_t GetLastViewedCharacterId();
void SetLastViewedCharacterId(std::int64_t characterId);

}  // namespace bingo
