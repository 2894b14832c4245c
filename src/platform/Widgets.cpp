#include "platform/Widgets.h"

#include <algorithm>
#include <cmath>

namespace bingo {

FIELDS(Colour, Red, Green, Blue, Alpha)
FIELDS(Panel, Depth)
FIELDS(Widget, Size, Depth, Tint)
FIELDS(Sprite, BASE(Widget), Image)
FIELDS(Label, BASE(Widget), Caption, FontSize)
FIELDS(Button, BASE(Sprite), Caption, IsClickable, Click)

Vector2 WorldPosition(const SceneObject& object) {
    const SceneObject* parent = object.Parent();
    return parent ? WorldPosition(*parent) + object.Position * WorldScale(*parent) : object.Position;
}

float WorldScale(const SceneObject& object) {
    const SceneObject* parent = object.Parent();
    return parent ? WorldScale(*parent) * object.Scale : object.Scale;
}

bool Widget::Contains(Vector2 point) const {
    const Vector2 distance = point - WorldPosition(Object());
    const Vector2 half = Size * (WorldScale(Object()) / 2);
    return std::abs(distance.X) <= half.X && std::abs(distance.Y) <= half.Y;
}

namespace {

// A widget and the depth of the panel that it lies in.
struct Layered {
    Widget* Found;
    std::int32_t PanelDepth;
};

void AddVisible(const SceneObject& object, std::int32_t panelDepth, std::vector<Layered>& widgets) {
    if (!object.IsActive())
        return;
    if (const Panel* panel = object.Find<Panel>())
        panelDepth = panel->Depth;
    for (auto& component : object.Components())
        if (auto* widget = dynamic_cast<Widget*>(component.get()); widget && widget->IsRunning())
            widgets.push_back({widget, panelDepth});
    for (auto& child : object.Children())
        AddVisible(*child, panelDepth, widgets);
}

}  // namespace

std::vector<Widget*> VisibleWidgets(SceneObject& root) {
    std::vector<Layered> layered;
    AddVisible(root, 0, layered);
    std::ranges::stable_sort(
        layered, {}, [](const Layered& each) { return std::pair(each.PanelDepth, each.Found->Depth); });

    std::vector<Widget*> widgets;
    for (const Layered& each : layered)
        widgets.push_back(each.Found);
    return widgets;
}

void Tap(Scene& scene, Vector2 point) {
    const std::vector<Widget*> widgets = VisibleWidgets(scene.Root);
    for (auto widget = widgets.rbegin(); widget != widgets.rend(); ++widget) {
        auto* button = dynamic_cast<Button*>(*widget);
        if (!button || !button->IsClickable || !button->Contains(point))
            continue;
        Guard([&] { button->Click.Raise(); });
        return;
    }
}

}  // namespace bingo
