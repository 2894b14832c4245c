#include "ui/Paging.h"

#include <algorithm>
#include <cmath>

namespace bingo {

FIELDS(PageIndicator, BASE(Widget), ScrollCentre, Cell)
FIELDS(PagedPanel, GridPages)

std::vector<SceneObject*> PageIndicator::Pages() const {
    std::vector<SceneObject*> pages;
    if (ScrollCentre)
        for (auto& page : ScrollCentre->Object().Children())
            if (page->IsSelfActive())
                pages.push_back(page.get());
    return pages;
}

void PageIndicator::OnClick() {
    const std::vector<SceneObject*> pages = Pages();
    const float x = Object().ToLocal(Object().Owner().Touch.Current()->Point).X - Bounds().X;
    const auto dot = std::size_t(std::max(x / Cell.X, 0.0f));
    if (dot < pages.size())
        ScrollCentre->CentreOn(*pages[dot]);
}

void PageIndicator::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    if (!_on) {
        _on = canvas.GetSprite("HUD_paged_on");
        _off = canvas.GetSprite("HUD_paged_off");
    }
    const std::vector<SceneObject*> pages = Pages();
    const SceneObject* current = ScrollCentre ? ScrollCentre->Current() : nullptr;
    if (!current && !pages.empty())
        current = pages.front();
    const Rect area = Bounds();
    for (std::size_t i = 0; i < pages.size(); ++i) {
        Picture& dot = pages[i] == current ? *_on : *_off;
        const Vector2 size = dot.Size();
        const Vector2 middle{area.X + Cell.X * (float(i) + 0.5f), area.Centre().Y};
        canvas.Draw(dot, place, {middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y}, {0, 0, 1, 1},
                    tint);
    }
}

void PagedPanel::RepositionPageItems(bool deactivateEmpty) {
    for (const Ref<Grid>& grid : GridPages) {
        grid->Reposition();
        grid->Object().SetActive(!deactivateEmpty || !grid->Items().empty());
    }
}

Spring& UiCentreOnTransform::Centre(ScrollView& list, Vector2 worldPoint, float strength, float minX,
                                    float maxX) {
    const Vector2 way = list.Bounds().Centre() - list.Object().ToLocal(worldPoint);
    Vector2 target = list.Object().Position + list.OnMyAxes(way);
    target.X = std::clamp(target.X, minX, maxX);
    return Spring::Begin(list.Object(), target, strength);
}

}  // namespace bingo
