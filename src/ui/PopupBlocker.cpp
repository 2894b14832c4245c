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
    ++_clearCount;
    IsTouchable = false;
}

InteractionBlock::InteractionBlock() {
    if (!BingoService::Popup)
        return;
    PopupBlocker& blocker = *BingoService::Popup->InteractionBlocker;
    blocker.SetBlocking(true);
    _clearCount = blocker.ClearCount();
}

InteractionBlock::~InteractionBlock() {
    if (!BingoService::Popup)
        return;
    PopupBlocker& blocker = *BingoService::Popup->InteractionBlocker;
    if (blocker.ClearCount() == _clearCount)  // otherwise this would end a newer block
        blocker.SetBlocking(false);
}

}  // namespace bingo
