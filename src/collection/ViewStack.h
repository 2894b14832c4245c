#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// The views of one window, of which the last is seen. A view is a UIScreen that lies hidden in the window's
// template. It hears OnPush whenever it comes into sight, OnPop whenever it goes, and OnReturn when a popup
// over the window has closed.
class ViewStack {
  public:
    void Clear();
    void Push(UIScreen& view);
    bool Pop();  // false for the last one, which stays: a window is never empty
    void Return(UIScreen& fromScreen);
    UIScreen* Top() const { return _views.empty() ? nullptr : _views.back().Get(); }

  private:
    std::vector<Ref<UIScreen>> _views;
};

}  // namespace bingo
