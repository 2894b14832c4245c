#include "ui/PowerPlayIcon.h"

#include <algorithm>

#include "app/BingoService.h"
#include "online/clients/StaticData.h"

namespace bingo {

FIELDS(PowerPlayPicture, PowerPlay, Image)
FIELDS(PowerPlayIcon, BASE(Sprite), Pictures)

void PowerPlayIcon::ShowPowerPlay(std::int64_t powerPlayId) {
    const auto picture = std::ranges::find(Pictures, powerPlayId, &PowerPlayPicture::PowerPlay);
    Image = picture != Pictures.end() ? picture->Image : "";
}

void PowerPlayIcon::ShowCharacter(std::int64_t characterId) {
    const BnPowerPlayDto* const powerPlay = BingoService::Data->GetPowerPlayByCharacterId(characterId);
    ShowPowerPlay(powerPlay ? powerPlay->id : 0);
}

}  // namespace bingo
