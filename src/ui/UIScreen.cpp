#include "ui/UIScreen.h"

#include "app/BingoService.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(UIScreen, RootTemplate)
FIELDS(Popup, BASE(UIScreen), CALL(Close))

int UIScreen::MaxPanelDepth() const {
    int depth = 0;
    for (const Panel* panel : Object().FindAllBelow<Panel>())
        depth = std::max(depth, BasePanelDepth() + panel->Depth);
    return depth;
}

UIScreenTransitioner& UIScreen::Transitioner() {
    if (!_transitioner)
        _transitioner = Object().Find<UIScreenTransitioner>();
    if (!_transitioner)
        _transitioner = &Object().Add<UIBasicTransitioner>();
    return *_transitioner;
}

void UIScreen::Push() {
    _isPushed = true;
    _isOnTop = true;
    Transitioner().Begin(TransitionState::Push);
    OnPush();
}

void UIScreen::Leave(UIScreen& toScreen) {
    _isOnTop = false;
    Transitioner().Begin(TransitionState::Leave);
    Guard([&] { OnLeave(toScreen); });
}

void UIScreen::Return(UIScreen& fromScreen) {
    _isOnTop = true;
    Transitioner().Begin(TransitionState::Return);
    Guard([&] { OnReturn(fromScreen); });
}

void UIScreen::Pop(bool staysBelow) {
    Guard([&] { OnPop(); });
    _isPushed = staysBelow;
    _isOnTop = false;
    Transitioner().Begin(TransitionState::Pop);
}

void Popup::Close() {
    if (IsOnTop())
        BingoService::Screen->PopScreen(*this);
}

void Popup::CloseAndRun(std::function<void()> callback) {
    if (BingoService::Screen->PopScreen(*this) && callback)
        callback();
}

}  // namespace bingo
