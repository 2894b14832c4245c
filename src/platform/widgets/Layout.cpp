#include "platform/widgets/Layout.h"

#include <algorithm>

#include "platform/widgets/Scrolling.h"

namespace bingo {

FIELDS(Grid, Cell, Arrangement, PerLine, Pivot, KeepsGaps)
FIELDS(Table, Columns, Padding)
FIELDS(SideAnchor, Target, Side, Share, Offset)
FIELDS(SidePlace, Share, Offset, Target)
FIELDS(RectAnchors, Target, Left, Right, Bottom, Top)

namespace {

// Returns the bounds of the target, or of the screen if null, in the coordinates of the object's parent.
Rect TargetBounds(const SceneObject& object, const SceneObject* target) {
    const Matrix toParent = object.Parent()->ToWorld().Inverse();
    if (!target) {
        const Vector2 screen = object.Owner().Screen->Size();
        return toParent.BoundsOf({-screen.X / 2, -screen.Y / 2, screen.X, screen.Y});
    }
    const Panel* panel = target->Find<Panel>();
    const Widget* widget = target->Find<Widget>();
    const Rect bounds = panel && panel->HasWindow() ? panel->Window()
                        : widget                    ? widget->Bounds()
                                                    : Rect{0, 0, 0, 0};
    return (toParent * target->ToWorld()).BoundsOf(bounds);
}

// Returns the offset of a panel's window from its object, in the parent's coordinates. Scrolling changes it.
Vector2 WindowOffset(const SceneObject& object) {
    const Panel* panel = object.Find<Panel>();
    const Matrix toParent = object.ToParent();
    return panel ? toParent.Apply(panel->ClipOffset) - toParent.Origin : Vector2();
}

// Resizes a window. A list keeps its upper left content in place, then returns within its ends.
void ResizeWindow(Panel& panel, Vector2 size, bool isFirstTime) {
    const Vector2 growth = size - std::exchange(panel.ClipSize, size);
    ScrollView* const list = panel.Object().Find<ScrollView>();
    if (!list || growth == Vector2{} || (isFirstTime && panel.ClipOffset == Vector2{}))
        return;
    panel.ClipOffset += list->AlongAxes({growth.X / 2, -growth.Y / 2});
    list->MoveBy({});
}

}  // namespace

std::vector<SceneObject*> Grid::Items() const {
    std::vector<SceneObject*> items;
    for (auto& child : Object().Children())
        if (KeepsGaps || child->IsSelfActive())
            items.push_back(child.get());
    return items;
}

void Grid::Reposition() {
    const std::vector<SceneObject*> items = Items();
    const int count = int(items.size());
    const int perLine = PerLine > 0 ? PerLine : std::max(count, 1);
    const bool isVertical = Arrangement == Arrangement::Vertical;
    const int longSide = std::min(perLine, count) - 1;
    const int shortSide = (count - 1) / perLine;

    const Vector2 pivot = ShareAt(Pivot);
    const Vector2 first = Cell * Vector2{-pivot.X * float(isVertical ? shortSide : longSide),
                                         (1 - pivot.Y) * float(isVertical ? longSide : shortSide)};
    for (int i = 0; i < count; ++i) {
        const int column = isVertical ? i / perLine : i % perLine;
        const int row = isVertical ? i % perLine : i / perLine;
        items[i]->Position = first + Cell * Vector2{float(column), -float(row)};
    }
}

void Table::Reposition() {
    // A child and the area that it covers, relative to its own place.
    struct Item {
        SceneObject* Object;
        Rect Bounds;
    };
    std::vector<Item> items;
    for (auto& child : Object().Children()) {
        std::optional<Rect> bounds;
        Matrix place = child->ToParent();
        place.Origin = {};
        AddBounds(*child, place, bounds);
        if (child->IsSelfActive())
            items.push_back({child.get(), bounds.value_or(Rect{0, 0, 0, 0})});
    }
    const std::size_t columns = Columns > 0 ? std::size_t(Columns) : std::max<std::size_t>(items.size(), 1);

    std::vector<float> widths(columns);
    for (std::size_t i = 0; i < items.size(); ++i)
        widths[i % columns] = std::max(widths[i % columns], items[i].Bounds.Width);

    float top = 0;
    for (std::size_t row = 0; row < items.size(); row += columns) {
        float left = 0;
        float height = 0;
        for (std::size_t i = row; i < std::min(row + columns, items.size()); ++i) {
            const Rect& bounds = items[i].Bounds;
            items[i].Object->Position = {left + Padding.X - bounds.X,
                                         top - Padding.Y - bounds.Y - bounds.Height};
            left += widths[i % columns] + 2 * Padding.X;
            height = std::max(height, bounds.Height);
        }
        top -= height + 2 * Padding.Y;
    }
}

Vector2 SideAnchor::Place() const {
    const Rect target = TargetBounds(Object(), Target.Get());
    return target.At(ShareAt(Side) + Share) + Offset;
}

void SideAnchor::Apply() {
    _place = Place();
    Object().Position = _place - WindowOffset(Object());
}

void SideAnchor::OnLateFrame() {
    if (Place() != _place)
        Apply();
}

Rect RectAnchors::Place() const {
    const auto targetOf = [&](const SidePlace& side) {
        return TargetBounds(Object(), side.Target ? side.Target.Get() : Target.Get());
    };
    const float left = targetOf(Left).At({Left.Share, 0}).X + Left.Offset;
    const float right = targetOf(Right).At({Right.Share, 0}).X + Right.Offset;
    const float bottom = targetOf(Bottom).At({0, Bottom.Share}).Y + Bottom.Offset;
    const float top = targetOf(Top).At({0, Top.Share}).Y + Top.Offset;
    return {left, bottom, right - left, top - bottom};
}

void RectAnchors::Apply() {
    const bool isFirstTime = std::exchange(_place, Place()) == Rect();
    const Vector2 size{std::max(_place.Width, 0.0f), std::max(_place.Height, 0.0f)};
    Widget* widget = Object().Find<Widget>();
    Panel* panel = Object().Find<Panel>();
    if (widget)
        widget->Size = size;
    if (panel && panel->HasWindow())
        ResizeWindow(*panel, size, isFirstTime);
    Object().Position =
        _place.At(widget ? ShareAt(widget->Pivot) : Vector2{0.5f, 0.5f}) - WindowOffset(Object());
}

void RectAnchors::OnLateFrame() {
    if (Place() != _place)
        Apply();
}

}  // namespace bingo
