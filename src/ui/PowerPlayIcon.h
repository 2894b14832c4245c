#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// The picture of a power play.
struct PowerPlayPicture {
    std::int64_t PowerPlay = 0;
    std::string Image;
};

// Shows what a character can do. Parts/PowerPlayIcon lists the pictures.
class PowerPlayIcon : public Sprite {
  public:
    List<PowerPlayPicture> Pictures;

    // Nothing for one that has no picture, or for a character who has no power play.
    void ShowPowerPlay(std::int64_t powerPlayId);
    void ShowCharacter(std::int64_t characterId);
};

}  // namespace bingo
