#include "ui/PopupBlocker.h"

#include <algorithm>

#include "app/BingoService.h"
#include "ui/PopupSystem.h"

namespace bingo {

FIELDS(PopupBlocker, BASE(Widget))

void PopupBlocker::SetBlocking(bool isBlocking) {
    _count = std::max(_count + (isBlocking ? 1 : -1), 0);
    IsTouchable = _count > 0;
}

void PopupBlocker::Clear() {
    _count = 0;
    IsTouchable = false;
}

InteractionBlock::InteractionBlock() {
    if (BingoService::Popup)
        BingoService::Popup->InteractionBlocker->SetBlocking(true);
}

InteractionBlock::~InteractionBlock() {
    if (BingoService::Popup)
        BingoService::Popup->InteractionBlocker->SetBlocking(false);
}

}  // namespace bingo
