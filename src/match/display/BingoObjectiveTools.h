#pragma once
#include <cstdint>
#include <string>

namespace bingo {

// A title in parts, any of which may be empty.
struct ObjectiveTitles {
    std::string Prefix;
    std::string Amount1;
    std::string Description;
    std::string Suffix;  // begins with its own space

    std::string ToString() const;  // "Get 2 bingos"
};

// Texts for the goals of a room. Requirements are given as BnRequirementType.
struct BingoObjectiveTools {
    // Empty for a requirement that no room can have.
    static ObjectiveTitles GetObjectiveTitleStrings(const std::string& requirement, std::int64_t quantity);
    static ObjectiveTitles GetObjectiveTitleStringsBonusBingos(int amount);      // "Play on with 2 bingos"
    static std::string GetLocalizedName(int comboCount, std::int64_t quantity);  // "double bingos"

    // Returns a text such as BN_RR_Bingo or BN_RR_Bingo_P, with the quantity filled in.
    static std::string GetPluralizedRequirementKey(const std::string& requirement, std::int64_t quantity);
};

}  // namespace bingo
