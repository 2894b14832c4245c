#pragma once
#include <cstdint>
#include <string>

namespace bingo {

// A title in parts, for popups that set them apart. Any of them may be empty.
struct ObjectiveTitles {
    std::string Prefix;
    std::string Amount1;
    std::string Description;
    std::string Suffix;  // brings its own blank

    std::string ToString() const;  // "Get 2 Bingos"
};

// What a room asks for, in the player's words. The kind of a requirement is a BnRequirementType.
struct BingoObjectiveTools {
    // Empty for a kind that no room can ask for.
    static ObjectiveTitles GetObjectiveTitleStrings(const std::string& requirement, std::int64_t quantity);
    static ObjectiveTitles GetObjectiveTitleStringsBonusBingos(int amount);      // "Play on with 2 Bingos"
    static std::string GetLocalizedName(int comboCount, std::int64_t quantity);  // "Double Bingos"

    // For lists of what is to do: the text of BN_RR_Bingo or BN_RR_Bingo_P, with the quantity in it.
    static std::string GetPluralizedRequirementKey(const std::string& requirement, std::int64_t quantity);
};

}  // namespace bingo
