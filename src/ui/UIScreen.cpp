#include "ui/UIScreen.h"

#include "app/BingoService.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(UIScreen, RootTemplate)
FIELDS(Popup, BASE(UIScreen), CALL(Close))

void UIScreen::SetBasePanelDepth(int depth) {
    _maxPanelDepth = 0;
    for (Panel* panel : Object().FindAllBelow<Panel>()) {
        panel->Depth += depth - _basePanelDepth;
        _maxPanelDepth = std::max(_maxPanelDepth, panel->Depth);
    }
    _basePanelDepth = depth;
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

void UIScreen::Pop() {
    Guard([&] { OnPop(); });
    _isPushed = false;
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
