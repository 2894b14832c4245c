#pragma once
#include <map>
#include <stdexcept>

#include "ui/UIScreen.h"

namespace bingo {

// The stack of all screens and popups:
//
//     BingoService::Screen->PushScreen<PopupStore>([](PopupStore& store) { store.Init(group); });
//
// Each screen is loaded when it is first needed, under the name of its class unless it has a key of its own,
// and is used again from then on.
class ScreenManager {
  public:
    static constexpr int PanelDepthOffset = 6000;  // what lies below is not the manager's
    static constexpr int PanelDepthBuffer = 100;   // between two screens

    Event<UIScreen> OnScreenComing;  // before it lies on the stack
    Event<UIScreen> OnScreenPushed;
    Event<UIScreen> OnScreenPopped;

    // The init runs before the screen comes into sight. Throws when there is no such screen, or when that
    // fails; then all is as it was.
    template <class T>
    T& PushScreen(const std::function<void(T&)>& init = {}) {
        T* const screen = dynamic_cast<T*>(&GetOrLoadScreen(TypeOf<T>().Name));
        if (!screen)
            throw std::logic_error(std::string("The screen of that name is no ") + TypeOf<T>().Name);
        Push(*screen, [&] {
            if (init)
                init(*screen);
        });
        return *screen;
    }
    UIScreen& PushScreen(const std::string& key);

    UIScreen* PopScreen();  // the top one; none when there is none
    template <class T>
    T* PopScreen() {  // if the top one is a T
        return dynamic_cast<T*>(GetTopScreen()) ? static_cast<T*>(PopScreen()) : nullptr;
    }
    UIScreen* PopScreen(std::string_view className);  // if the top one is of just that class
    bool PopScreen(UIScreen& screen);                 // also from below others; false when it is not there

    UIScreen* GetTopScreen() const { return _stack.empty() ? nullptr : _stack.back().Get(); }
    bool Contains(const UIScreen& screen) const;
    int ScreenCount() const { return int(_stack.size()); }
    const std::vector<Ref<UIScreen>>& Stack() const { return _stack; }

    // One that was pushed before, whether it is now or not.
    UIScreen* GetScreen(std::string_view key) const;
    template <class T>
    T* GetScreen() const {
        return dynamic_cast<T*>(GetScreen(TypeOf<T>().Name));
    }

    // Where screens come from and where they lie; the PopupSystem sees to both.
    std::function<SceneObject*(const std::string& key)> LoadScreenMethod;  // none when there is no such one
    void RegisterRoot(UiRoot& root, const std::string& name = {});         // else under that of its object

  private:
    UIScreen& GetOrLoadScreen(const std::string& key);
    void Push(UIScreen& screen, const std::function<void()>& init);

    std::vector<Ref<UIScreen>> _stack;                           // the top one is the last
    std::map<std::string, Ref<UIScreen>, std::less<>> _screens;  // by key
    std::map<std::string, Ref<UiRoot>> _roots;
};

}  // namespace bingo
