#include "app/scene/ServiceArt.h"

#include <cmath>

#include "app/BingoService.h"
#include "foundation/fields/Convert.h"
#include "foundation/text/StringTools.h"

namespace bingo {

FIELDS(DaubColour, ColourDaub, ColourStar)
FIELDS(ServiceArt, BallColours, ColourDaub, SpriteOverlayStandard, SpriteOverlayPowerPlay,
       ColourGameplayBackground, ColourGameplayBackgroundFaded, ColourSquareLabelStandard,
       ColourSquareLabelBonus, ColourCollectionIconNone, ColourCollectionIconSome,
       ColourCollectionIconMapNone, ColourCharacterIconLost, ColourCharacterIconFound,
       ColourCharacterIconRescued, ColourCharacterBackgroundLost, ColourCharacterBackgroundFound,
       ColourCharacterBackgroundRescued, ColourCharacterTeamLocked, ColourCharacterTeamUnlocked,
       ColourMapHudIconLocked, Secondary, ShaderColour, ShaderGreyscale, ShaderSilhouette, LevelSizeSmall,
       LevelSizeLarge, EmotionLost, EmotionFound, EmotionRescued, PoseInfo, PoseWheel, PoseFound, PoseRescued)

namespace {

constexpr std::size_t ColourLength = 8;  // of RRGGBBAA

int HexToDecimal(char digit) {
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    const int letter = (digit | 0x20) - 'a';
    return letter >= 0 && letter < 5 ? 10 + letter : 15;  // an invalid digit counts as F
}

Colour ParseColor32(std::string_view text) {
    const auto byte = [&](int index) {
        return HexToDecimal(text[2 * index]) * 16 + HexToDecimal(text[2 * index + 1]);
    };
    return {byte(0), byte(1), byte(2), byte(3)};
}

}  // namespace

bool ParseText(std::string_view text, DaubColour& value) {
    const auto colours = Split(text, ' ');
    return colours.size() == 2 && ParseText(colours[0], value.ColourDaub) &&
           ParseText(colours[1], value.ColourStar);
}

void ServiceArt::UpdateColorById(const std::vector<CsvRow>& rows) {
    _colours = {};
    for (const CsvRow& row : rows)
        if (row.size() > 1 && !row[0].empty() && row[1].size() >= ColourLength)
            _colours[row[0]] = ParseColor32(row[1]);
}

Colour ServiceArt::GetColorById(const std::string& id) const {
    const Colour* const colour = _colours.Find(id);
    return colour ? *colour : Colour();
}

Colour ServiceArt::GetColorByCharacterId(std::int64_t characterId, const std::string& context,
                                         Colour fallback) const {
    const std::string id = (context.empty() ? "" : context + "_") + std::to_string(characterId);
    return HasColorById(id) ? GetColorById(id) : fallback;
}

void ServiceArt::UpdateSpriteNameByItemDefId(const std::vector<CsvRow>& rows) {
    _sprites = {};
    for (const CsvRow& row : rows)
        if (const auto id = FromText<std::int64_t>(row[0]); id && row.size() > 1)
            _sprites[*id] = row[1];
}

std::string ServiceArt::GetSpriteNameByItemDefId(std::int64_t id) const {
    const std::string* const sprite = _sprites.Find(id);
    return sprite ? *sprite : "";
}

void ServiceArt::OnCreated() {
    BingoService::Art = this;
}

void ServiceArt::OnDestroyed() {
    BingoService::Art = nullptr;
}

Colour ServiceArt::ToGreyscale(Colour colour) {
    const auto grey =
        std::int32_t(std::lround(0.2126 * colour.Red + 0.7152 * colour.Green + 0.0722 * colour.Blue));
    return {grey, grey, grey};
}

}  // namespace bingo
