#include "ui/ScreenManager.h"

#include <algorithm>

#include "app/BingoService.h"
#include "app/SceneObjectPool.h"

namespace bingo {
namespace {

UIScreen& LoadScreen(const std::string& poolName) {
    SceneObject* const object = BingoService::Pool->TakeObject(poolName);
    UIScreen* const screen = object ? object->Find<UIScreen>() : nullptr;
    if (!screen)
        throw std::runtime_error("There is no screen " + poolName);
    SceneObject* const root = object->Owner().Find(screen->RootTemplate);
    if (!root)
        throw std::runtime_error(poolName + ": there is no root " + screen->RootTemplate);

    // Awake for a moment, since parts of it may hide themselves when they are created.
    object->SetActive(true);
    SceneObjectTools::SetObject(*root, *object, false);
    return *screen;
}

}  // namespace

UIScreen& ScreenManager::PushScreen(const std::string& poolName) {
    UIScreen& screen = GetOrLoadScreen(poolName);
    Push(screen, [] {});
    return screen;
}

void ScreenManager::Push(UIScreen& screen, const std::function<void()>& init) {
    int nextDepth = 0;
    for (const Ref<UIScreen>& below : _stack)
        nextDepth = std::max(nextDepth, below->MaxPanelDepth() + PanelDepthBuffer);
    screen.SetBasePanelDepth(PanelDepthOffset + nextDepth);

    if (UIScreen* const covered = GetTopScreen())
        covered->Leave();
    _stack.push_back(&screen);
    try {
        init();
        screen.Push();
    } catch (...) {
        Remove(screen);
        throw;
    }
    Guard([&] { OnScreenPushed.Raise(screen); });
}

UIScreen* ScreenManager::PopScreen() {
    UIScreen* const top = GetTopScreen();
    if (top)
        PopScreen(*top);
    return top;
}

bool ScreenManager::PopScreen(UIScreen& screen) {
    const bool wasPushed = Remove(screen);
    if (wasPushed)
        Guard([&] { OnScreenPopped.Raise(screen); });
    return wasPushed;
}

// The uppermost, should it be there twice.
bool ScreenManager::Remove(UIScreen& screen) {
    const auto entry = std::find(_stack.rbegin(), _stack.rend(), Ref<UIScreen>(&screen));
    if (entry == _stack.rend())
        return false;
    const bool wasOnTop = entry == _stack.rbegin();
    _stack.erase(std::next(entry).base());
    UIScreen* const revealed = wasOnTop ? GetTopScreen() : nullptr;

    screen.Pop();
    if (revealed && revealed == GetTopScreen())
        revealed->Return(screen);
    return true;
}

UIScreen* ScreenManager::GetScreen(std::string_view poolName) const {
    const auto found = _screens.find(poolName);
    return found != _screens.end() ? found->second.Get() : nullptr;
}

UIScreen& ScreenManager::GetOrLoadScreen(const std::string& poolName) {
    Ref<UIScreen>& screen = _screens[poolName];
    if (!screen)
        screen = &LoadScreen(poolName);
    return *screen;
}

}  // namespace bingo
