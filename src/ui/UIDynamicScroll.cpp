#include "ui/UIDynamicScroll.h"

#include <cmath>
#include <limits>
#include <utility>

namespace bingo {

FIELDS(UIDynamicScroll, BASE(Widget), Cell, PerLine)

namespace {

// Rounds down, even below 0.
int Divide(int number, int divisor) {
    return number / divisor - (number % divisor < 0);
}

}  // namespace

bool UIDynamicScroll::IsAcross() const {
    return Ref(Object().FindAbove<ScrollView>())->IsHorizontal;
}

Rect UIDynamicScroll::Bounds() const {
    if (!IsEnabled())
        return {0, 0, 0, 0};
    const auto lines = _itemCount == Endless ? 1.0f : float((_itemCount + PerLine - 1) / PerLine);
    const Vector2 size =
        Cell * (IsAcross() ? Vector2{lines, float(PerLine)} : Vector2{float(PerLine), lines});
    return {-Cell.X / 2, Cell.Y / 2 - size.Y, size.X, size.Y};
}

void UIDynamicScroll::OnCreated() {
    if (!Object().Children().empty() && Cell.X > 0 && Cell.Y > 0 && PerLine > 0 &&
        Object().FindAbove<ScrollView>())
        return;
    LogWarning(Object().Name + " needs a ScrollView around it, a row in it, and a Cell and PerLine above 0");
    SetEnabled(false);
}

void UIDynamicScroll::Setup(int itemCount) {
    _itemCount = itemCount;
    _indices.clear();
    _isNew = true;
    if (IsRunning())
        OnLateFrame();
}

void UIDynamicScroll::OnLateFrame() {
    ScrollView& list = *Ref(Object().FindAbove<ScrollView>());
    if (std::exchange(_isNew, false)) {
        for (auto& item : Object().Children())
            item->SetActive(false);
        list.RestrictsWithinPanel = _itemCount != Endless;
        list.ResetPosition();
    }

    const Rect window = list.BoundsIn(Object());
    const float start = IsAcross() ? window.X / Cell.X : -(window.Y + window.Height) / Cell.Y;
    const float length = IsAcross() ? window.Width / Cell.X : window.Height / Cell.Y;
    const int firstIndex = int(std::floor(start + 0.5f)) * PerLine;
    const auto needed = std::size_t((int(std::ceil(length)) + 1) * PerLine);
    while (Object().Children().size() < needed)
        Object().Children()[0]->CloneInto(Object());

    constexpr int Nothing = std::numeric_limits<int>::min();
    const int count = int(Object().Children().size());
    _indices.resize(std::size_t(count), Nothing);
    // Child 0 shows the items 0, count, 2 * count and so on, so only rows that have left the window change.
    for (int child = 0; child < count; ++child) {
        const int index = child - count * Divide(child - firstIndex, count);
        if (std::exchange(_indices[std::size_t(child)], index) != index)
            Show(*Object().Children()[std::size_t(child)], index);
    }
}

void UIDynamicScroll::Show(SceneObject& item, int index) {
    const int line = Divide(index, PerLine);
    const auto alongLine = float(index - line * PerLine);
    item.Position = Cell * (IsAcross() ? Vector2{float(line), -alongLine} : Vector2{alongLine, -float(line)});

    const bool isThere = _itemCount == Endless || (index >= 0 && index < _itemCount);
    item.SetActive(isThere);
    if (isThere && OnInitializeItem)
        OnInitializeItem(item, index);
}

}  // namespace bingo
