#include "app/scene/BingoScene.h"

#include <cmath>

namespace bingo {
namespace {

constexpr double FourCardModeScreenValue = 6;  // diagonal of the screen, in inches
constexpr double DefaultDpi = 96;

}  // namespace

bool BingoScene::IsFourCard() {
    if (!_isFourCard) {
        const double dpi = _device.ScreenDpi > 0 ? _device.ScreenDpi : DefaultDpi;
        _isFourCard = std::hypot(_device.ScreenWidth, _device.ScreenHeight) / dpi >= FourCardModeScreenValue;
    }
    return *_isFourCard;
}

}  // namespace bingo
