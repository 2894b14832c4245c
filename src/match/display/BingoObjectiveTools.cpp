#include "match/display/BingoObjectiveTools.h"

#include <fmt/format.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "foundation/StringFormatter.h"
#include "match/ObjectivesManager.h"

namespace bingo {
namespace {

std::string TextOf(const char* key) {
    return BingoService::Localization->Get(key);
}

}  // namespace

std::string BingoObjectiveTools::GetObjectiveTitle(const std::string& requirement, std::int64_t quantity) {
    const bool isOne = quantity == 1;
    if (requirement == BnRequirementType::GetBingos)
        return GetRequirementText(requirement, quantity);
    if (requirement == BnRequirementType::Bingo)
        return fmt::format("{} {} {}", TextOf("Prefix_Get"), quantity,
                           TextOf(isOne ? "Title_Bingo" : "Title_Bingos"));
    if (requirement == BnRequirementType::BingoPattern)
        return fmt::format("{} {} {}", TextOf("Prefix_Get"), quantity,
                           TextOf(isOne ? "Title_Pattern" : "Title_Patterns"));
    const int comboCount = GetRequirementComboCount(requirement);
    return comboCount == 0
               ? ""
               : fmt::format("{} {} {}", TextOf("Prefix_Get"), quantity, GetComboName(comboCount, quantity));
}

std::string BingoObjectiveTools::GetComboName(int comboCount, std::int64_t quantity) {
    return BingoService::Localization->Get(fmt::format("Combo_{}", comboCount)) + " " +
           TextOf(quantity < 2 ? "Combo" : "Combos");
}

std::string BingoObjectiveTools::GetObjectiveTitleBonusBingos(int amount) {
    return fmt::format("{} {} {}", TextOf("Play_on_with"), amount,
                       TextOf(amount == 1 ? "Title_Bingo" : "Title_Bingos"));
}

std::string BingoObjectiveTools::GetRequirementText(const std::string& requirement, std::int64_t quantity) {
    const auto& texts = *BingoService::Localization;
    const std::string key = "BN_RR_" + requirement;
    const bool isPlural = quantity != 1 && texts.Has(key + "_P");
    return texts.Get(isPlural ? key + "_P" : key, {{"[needed]", Format(quantity)}});
}

}  // namespace bingo
