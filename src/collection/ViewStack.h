#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// The views of one window; only the last is visible. A view is a UIScreen that lies hidden in the window's
// template. Its OnPush is called when it becomes the last view, and OnReturn when a popup over the window has
// closed. OnPop is called when another view replaces it, but not when the window closes.
class ViewStack {
  public:
    void Clear();
    void Push(UIScreen& view);
    bool Pop();  // false if only one view is left: it stays, since a window is never empty
    void Return(UIScreen& fromScreen);
    UIScreen* Top() const { return _views.empty() ? nullptr : _views.back().Get(); }

  private:
    std::vector<Ref<UIScreen>> _views;
};

}  // namespace bingo
