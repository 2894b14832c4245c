#include "match/display/BingoObjectiveTools.h"

#include <fmt/format.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "foundation/text/StringFormatter.h"
#include "match/ObjectivesManager.h"

namespace bingo {
namespace {

std::string TextOf(const char* key) {
    return BingoService::Localization->Get(key);
}

}  // namespace

std::string ObjectiveTitles::ToString() const {
    std::string title = Prefix;
    for (const std::string& part : {Amount1, Description})
        title += part.empty() ? "" : " " + part;
    return title + Suffix;
}

ObjectiveTitles BingoObjectiveTools::GetObjectiveTitleStrings(const std::string& requirement,
                                                              std::int64_t quantity) {
    const auto get = [quantity](std::string what) {
        return ObjectiveTitles{TextOf("Prefix_Get"), std::to_string(quantity), std::move(what)};
    };
    if (requirement == BnRequirementType::GetBingos)
        return {GetPluralizedRequirementKey(requirement, quantity)};
    if (requirement == BnRequirementType::Bingo)
        return get(TextOf(quantity == 1 ? "Title_Bingo" : "Title_Bingos"));
    if (requirement == BnRequirementType::BingoPattern)
        return get(TextOf(quantity == 1 ? "Title_Pattern" : "Title_Patterns"));
    if (const int comboCount = GetRequirementComboCount(requirement))
        return get(GetLocalizedName(comboCount, quantity));
    return {};
}

ObjectiveTitles BingoObjectiveTools::GetObjectiveTitleStringsBonusBingos(int amount) {
    return {.Prefix = TextOf("Play_on_with"),
            .Amount1 = std::to_string(amount),
            .Suffix = " " + TextOf(amount == 1 ? "Title_Bingo" : "Title_Bingos")};
}

std::string BingoObjectiveTools::GetLocalizedName(int comboCount, std::int64_t quantity) {
    const auto& texts = *BingoService::Localization;
    const std::string key = fmt::format("Combo_{}", comboCount);
    const bool isPlural = quantity > 1 && texts.Has(key + "_P");  // "2 dobles" in Spanish
    const std::string size = texts.Get(isPlural ? key + "_P" : key);
    return (size.empty() ? "" : size + " ") + TextOf(quantity < 2 ? "Combo" : "Combos");
}

std::string BingoObjectiveTools::GetPluralizedRequirementKey(const std::string& requirement,
                                                             std::int64_t quantity) {
    const auto& texts = *BingoService::Localization;
    const std::string key = "BN_RR_" + requirement;
    const bool isPlural = quantity != 1 && texts.Has(key + "_P");
    return texts.Get(isPlural ? key + "_P" : key, {{"[needed]", Format(quantity)}});
}

}  // namespace bingo
