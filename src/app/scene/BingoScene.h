#pragma once
#include "platform/system/Device.h"

namespace bingo {

// Whether the screen is large enough for four cards, or for two only. The first answer stays.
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
