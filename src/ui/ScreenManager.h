#pragma once
#include <map>
#include <stdexcept>

#include "ui/UIScreen.h"

namespace bingo {

// The stack of screens and popups:
//
//     BingoService::Screen->PushScreen<PopupStore>([&](PopupStore& store) { store.Init(group); });
//
// A screen is loaded when it is first pushed, and reused from then on. Its key is the name of its class
// unless another one is given.
class ScreenManager {
  public:
    // The depth of the first screen, added again for each screen above it. Other panels use lower depths,
    // except for the InteractionBlocker.
    static constexpr int PanelDepthOffset = 6000;
    static constexpr int PanelDepthBuffer = 100;  // also added between two screens

    Event<UIScreen> OnScreenComing;  // before the screen is on the stack
    Event<UIScreen> OnScreenPushed;
    Event<UIScreen> OnScreenPopped;

    // Calls init before the screen appears. Throws if there is no such screen, or if init or OnPush throws;
    // the screen is then popped again.
    template <class T>
    T& PushScreen(const std::function<void(T&)>& init = {}) {
        T* const screen = dynamic_cast<T*>(&GetOrLoadScreen(TypeOf<T>().Name));
        if (!screen)
            throw std::logic_error(std::string("The screen with this name is not a ") + TypeOf<T>().Name);
        Push(*screen, [&] {
            if (init)
                init(*screen);
        });
        return *screen;
    }
    UIScreen& PushScreen(const std::string& key);

    UIScreen* PopScreen();  // the top one; null if there is none
    template <class T>
    T* PopScreen() {  // only if the top screen is a T
        return dynamic_cast<T*>(GetTopScreen()) ? static_cast<T*>(PopScreen()) : nullptr;
    }
    UIScreen* PopScreen(std::string_view className);  // only if the top screen is of exactly this class
    bool PopScreen(UIScreen& screen);                 // even if covered; false if it isn't on the stack

    UIScreen* GetTopScreen() const { return _stack.empty() ? nullptr : _stack.back().Get(); }
    bool Contains(const UIScreen& screen) const;
    int ScreenCount() const { return int(_stack.size()); }
    const std::vector<Ref<UIScreen>>& Stack() const { return _stack; }

    // Returns a screen that was pushed at least once, open or not; otherwise null.
    UIScreen* GetScreen(std::string_view key) const;
    template <class T>
    T* GetScreen() const {
        return dynamic_cast<T*>(GetScreen(TypeOf<T>().Name));
    }

    // The function that loads screens, and the UI roots that hold them. PopupSystem sets both up.
    std::function<SceneObject*(const std::string& key)> LoadScreenMethod;  // returns null for an unknown key
    void RegisterRoot(UiRoot& root, const std::string& name = {});         // by default its object's name

  private:
    UIScreen& GetOrLoadScreen(const std::string& key);
    void Push(UIScreen& screen, const std::function<void()>& init);

    std::vector<Ref<UIScreen>> _stack;                           // the last one is on top
    std::map<std::string, Ref<UIScreen>, std::less<>> _screens;  // by key
    std::map<std::string, Ref<UiRoot>> _roots;
};

}  // namespace bingo
