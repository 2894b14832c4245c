#pragma once
#include <map>
#include <stdexcept>

#include "ui/UIScreen.h"

namespace bingo {

// The stack of all screens and popups:
//
//     BingoService::Screen->PushScreen<PopupStore>([](PopupStore& store) { store.Init(group); });
//
// Each screen comes from the pool that bears the name of its class, when it is first needed, and is used
// again from then on.
class ScreenManager {
  public:
    static constexpr int PanelDepthOffset = 6000;  // what lies below is not the manager's
    static constexpr int PanelDepthBuffer = 100;   // between two screens

    Event<UIScreen> OnScreenPushed;
    Event<UIScreen> OnScreenPopped;

    // The init runs before the screen comes into sight. Throws when there is no such screen, or when that
    // fails; then all is as it was.
    template <class T>
    T& PushScreen(const std::function<void(T&)>& init = {}) {
        T* const screen = dynamic_cast<T*>(&GetOrLoadScreen(TypeOf<T>().Name));
        if (!screen)
            throw std::logic_error(std::string("The pool of that name has no ") + TypeOf<T>().Name);
        Push(*screen, [&] {
            if (init)
                init(*screen);
        });
        return *screen;
    }
    UIScreen& PushScreen(const std::string& poolName);  // where that is not the name of the class

    UIScreen* PopScreen();  // the top one; none when there is none
    template <class T>
    T* PopScreen() {  // if the top one is a T
        return dynamic_cast<T*>(GetTopScreen()) ? static_cast<T*>(PopScreen()) : nullptr;
    }
    bool PopScreen(UIScreen& screen);  // also from below others; false when it is not there

    UIScreen* GetTopScreen() const { return _stack.empty() ? nullptr : _stack.back().Get(); }
    int ScreenCount() const { return int(_stack.size()); }

    // One that was pushed before, whether it is now or not.
    UIScreen* GetScreen(std::string_view poolName) const;
    template <class T>
    T* GetScreen() const {
        return dynamic_cast<T*>(GetScreen(TypeOf<T>().Name));
    }

  private:
    UIScreen& GetOrLoadScreen(const std::string& poolName);
    void Push(UIScreen& screen, const std::function<void()>& init);
    bool Remove(UIScreen& screen);

    std::vector<Ref<UIScreen>> _stack;  // the top one is the last
    std::map<std::string, Ref<UIScreen>, std::less<>> _screens;
};

}  // namespace bingo
