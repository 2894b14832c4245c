#include "ui/ScreenManager.h"

#include <algorithm>

#include "app/scene/SceneObjectTools.h"

namespace bingo {

UIScreen& ScreenManager::PushScreen(const std::string& key) {
    UIScreen& screen = GetOrLoadScreen(key);
    Push(screen, [] {});
    return screen;
}

void ScreenManager::Push(UIScreen& screen, const std::function<void()>& init) {
    Guard([&] { OnScreenComing.Raise(screen); });
    int nextDepth = 0;
    for (const Ref<UIScreen>& below : _stack)
        nextDepth = std::max(nextDepth, below->MaxPanelDepth() + PanelDepthBuffer);
    screen.SetBasePanelDepth(PanelDepthOffset + nextDepth);

    if (UIScreen* const covered = GetTopScreen())
        covered->Leave(screen);
    _stack.push_back(&screen);
    try {
        init();
        screen.Push();
    } catch (...) {
        PopScreen(screen);
        throw;
    }
    if (UIScreen* const top = GetTopScreen(); screen.IsOnTop() && top && top != &screen)
        screen.Leave(*top);  // init has pushed another screen over it
    Guard([&] { OnScreenPushed.Raise(screen); });
}

UIScreen* ScreenManager::PopScreen() {
    UIScreen* const top = GetTopScreen();
    if (top)
        PopScreen(*top);
    return top;
}

UIScreen* ScreenManager::PopScreen(std::string_view className) {
    const UIScreen* const top = GetTopScreen();
    return top && top->ClassName() == className ? PopScreen() : nullptr;
}

// Pops the uppermost entry if the screen is on the stack twice.
bool ScreenManager::PopScreen(UIScreen& screen) {
    const auto entry = std::find(_stack.rbegin(), _stack.rend(), Ref<UIScreen>(&screen));
    if (entry == _stack.rend())
        return false;
    const bool wasOnTop = entry == _stack.rbegin();
    _stack.erase(std::next(entry).base());
    UIScreen* const revealed = wasOnTop ? GetTopScreen() : nullptr;

    screen.Pop(Contains(screen));
    if (revealed && revealed == GetTopScreen())  // unless OnPop has pushed another screen
        revealed->Return(screen);
    Guard([&] { OnScreenPopped.Raise(screen); });
    return true;
}

bool ScreenManager::Contains(const UIScreen& screen) const {
    return std::ranges::find(_stack, &screen, &Ref<UIScreen>::Get) != _stack.end();
}

UIScreen* ScreenManager::GetScreen(std::string_view key) const {
    const auto found = _screens.find(key);
    return found != _screens.end() ? found->second.Get() : nullptr;
}

void ScreenManager::RegisterRoot(UiRoot& root, const std::string& name) {
    _roots[name.empty() ? root.Object().Name : name] = &root;
}

UIScreen& ScreenManager::GetOrLoadScreen(const std::string& key) {
    if (UIScreen* const loaded = GetScreen(key))
        return *loaded;

    SceneObject* const object = LoadScreenMethod ? LoadScreenMethod(key) : nullptr;
    if (object)
        object->SetActive(false);
    UIScreen* const screen = object ? object->Find<UIScreen>() : nullptr;
    if (!screen)
        throw std::runtime_error("There is no screen " + key);
    const Ref<UiRoot> root = _roots[screen->RootTemplate];
    if (!root)
        throw std::runtime_error(key + ": there is no root " + screen->RootTemplate);

    SceneObjectTools::SetObject(root->Object(), *object, false);
    _screens[key] = screen;
    return *screen;
}

}  // namespace bingo
