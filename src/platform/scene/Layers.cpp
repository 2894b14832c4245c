#include "platform/scene/Layers.h"

#include <algorithm>

namespace bingo {

void Layers::Gather(const SceneObject& root) {
    _layers.clear();
    _windows.clear();
    _order.clear();
    Add(root, {});
    if (!std::ranges::is_sorted(_order))
        std::ranges::sort(_order);
}

void Layers::Add(const SceneObject& object, Inherited inherited) {
    if (!object.IsSelfActive())
        return;
    inherited.Place = inherited.Place * object.ToParent();
    inherited.Alpha *= object.Alpha;
    if (object.BaseDepth != 0)
        inherited.Panel = inherited.Base += object.BaseDepth;

    // Panels first, since the object's own widgets lie in its panel too.
    for (auto& component : object.Components()) {
        const Panel* panel = component->AsPanel();
        if (!panel || !panel->IsRunning())
            continue;
        inherited.Panel = inherited.Base + panel->Depth;
        if (const auto* uiRoot = dynamic_cast<const UiRoot*>(panel))
            inherited.Root = uiRoot->Order;
        if (panel->HasWindow()) {
            _windows.push_back({panel->Window(), inherited.Place, inherited.Window});
            inherited.Window = int(_windows.size()) - 1;
        }
    }
    for (auto& component : object.Components()) {
        Widget* widget = component->AsWidget();
        if (!widget || !widget->IsRunning())
            continue;
        _order.push_back({inherited.Root, inherited.Panel, widget->Depth, std::int32_t(_layers.size())});
        _layers.push_back({widget, inherited.Place, inherited.Alpha, inherited.Window});
    }
    for (auto& child : object.Children())
        Add(*child, inherited);
}

SceneObject* Layers::Hit(Vector2 point) const {
    for (int i = Count() - 1; i >= 0; --i) {
        const Layer& layer = At(i);
        if (layer.Shown->IsTouchable && layer.Place.Covers(layer.Shown->Bounds(), point) &&
            IsThrough(layer.Window, point))
            return &layer.Shown->Object();
    }
    return nullptr;
}

bool Layers::IsThrough(int window, Vector2 point) const {
    for (; window >= 0; window = _windows[window].Outer)
        if (!_windows[window].Place.Covers(_windows[window].Area, point))
            return false;
    return true;
}

}  // namespace bingo
