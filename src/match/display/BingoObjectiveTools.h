#pragma once
#include <cstdint>
#include <string>

namespace bingo {

// What a room asks for, in the player's words. The kind of a requirement is a BnRequirementType.
struct BingoObjectiveTools {
    static std::string GetObjectiveTitle(const std::string& requirement, std::int64_t quantity);
    static std::string GetComboName(int comboCount, std::int64_t quantity);  // "Double Bingos"
    static std::string GetObjectiveTitleBonusBingos(int amount);             // "Play on with 2 Bingos"

    // The same for lists of what is to do: the text of BN_RR_Bingo or BN_RR_Bingo_P.
    static std::string GetRequirementText(const std::string& requirement, std::int64_t quantity);
};

}  // namespace bingo
