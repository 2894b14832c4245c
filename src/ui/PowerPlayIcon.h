#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// The picture of a power play.
struct PowerPlayPicture {
    std::int64_t PowerPlay = 0;
    std::string Image;
};

// Shows the power play of a character. Parts/PowerPlayIcon lists the pictures.
class PowerPlayIcon : public Sprite {
  public:
    List<PowerPlayPicture> Pictures;

    // These show nothing without a picture, or for a character without a power play.
    void ShowPowerPlay(std::int64_t powerPlayId);
    void ShowCharacter(std::int64_t characterId);
};

}  // namespace bingo
