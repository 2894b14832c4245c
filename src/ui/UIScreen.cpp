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

void UIScreen::Push() {
    _isPushed = true;
    _isOnTop = true;
    Begin(TransitionState::Push);
    OnPush();
}

void UIScreen::Leave() {
    _isOnTop = false;
    Begin(TransitionState::Leave);
}

void UIScreen::Return(UIScreen& from) {
    _isOnTop = true;
    Begin(TransitionState::Return);
    Guard([&] { OnReturn(from); });
}

void UIScreen::Pop() {
    Guard([&] { OnPop(); });
    _isPushed = false;
    _isOnTop = false;
    Begin(TransitionState::Pop);
}

void UIScreen::Begin(TransitionState transition) {
    if (!_transitioner)
        _transitioner = &Object().FindOrAdd<UIScreenTransitioner>();
    _transitioner->Begin(transition);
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
