#include "ui/PowerPlayIcon.h"

#include "app/BingoService.h"
#include "online/clients/StaticData.h"

namespace bingo {

FIELDS(PowerPlayPicture, PowerPlay, Image)
FIELDS(PowerPlayIcon, BASE(Sprite), Pictures)

void PowerPlayIcon::ShowPowerPlay(std::int64_t powerPlayId) {
    const PowerPlayPicture* const picture = FindBy(Pictures, &PowerPlayPicture::PowerPlay, powerPlayId);
    Image = picture ? picture->Image : "";
}

void PowerPlayIcon::ShowCharacter(std::int64_t characterId) {
    const BnPowerPlayDto* const powerPlay = BingoService::Data->GetPowerPlayByCharacterId(characterId);
    ShowPowerPlay(powerPlay ? powerPlay->id : 0);
}

}  // namespace bingo
