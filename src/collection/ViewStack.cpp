#include "collection/ViewStack.h"

namespace bingo {

void ViewStack::Clear() {
    if (Top())
        Top()->Pop();
    _views.clear();
}

void ViewStack::Push(UIScreen& view) {
    if (Top())
        Top()->Pop();
    _views.emplace_back(&view);
    view.Push();
}

bool ViewStack::Pop() {
    if (_views.size() < 2)
        return false;
    Top()->Pop();
    _views.pop_back();
    Top()->Push();
    return true;
}

void ViewStack::Return(UIScreen& fromScreen) {
    if (Top())
        Top()->Return(fromScreen);
}

}  // namespace bingo
