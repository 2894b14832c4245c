#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

// All that the windows tell of a character, as it is now and in the player's language.
struct CharacterProgress {
    static CharacterProgress Of(std::int64_t characterId);

    std::int64_t Id = 0;
    CharacterState State = CharacterState::Lost;
    std::string Name, Breed;
    std::string Info, BreedInfo;

    std::vector<std::int64_t> Items;  // that his rescue needs
    int OwnedCount = 0;               // of those, each counted once
    std::string Availability;         // where they are won
    std::string Reward;               // of his rescue: "20 diamonds", or empty

    bool HasActivePowerPlay = false;  // else he helps by himself
    std::string PowerPlayPrefix, PowerPlayDescription;

    // The text of that key, with his name and, in lower case, his breed in place of [name] and [breed].
    std::string Tell(const std::string& key) const;
};

// The character to whom the wheels open.
std::int64_t GetLastViewedCharacterId();
void SetLastViewedCharacterId(std::int64_t characterId);

}  // namespace bingo
