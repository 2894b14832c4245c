#pragma once
#include "platform/system/Device.h"

namespace bingo {

// Whether the screen is large enough for four cards, or only for two. Determined once, since it mustn't
// change while the game runs.
class BingoScene {
  public:
    explicit BingoScene(const Device& device) : _device(device) {}
    bool IsFourCard();
    bool IsTwoCard() { return !IsFourCard(); }

  private:
    const Device& _device;
    std::optional<bool> _isFourCard;
};

}  // namespace bingo
