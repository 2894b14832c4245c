#include "ui/Paging.h"

namespace bingo {

FIELDS(UIDynamicPageIndicator, BASE(Widget), Cell)
FIELDS(PageIndicator, BASE(UIDynamicPageIndicator), ScrollCentre)
FIELDS(PagedPanel, GridPages)

void UIDynamicPageIndicator::SetActivePage(int pageIndex) {
    _pageIndex = pageIndex;
    _pageCount = std::max(_pageCount, pageIndex + 1);
}

void UIDynamicPageIndicator::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    if (!_on) {
        _on = canvas.GetSprite("HUD_paged_on");
        _off = canvas.GetSprite("HUD_paged_off");
    }
    const Rect area = Bounds();
    for (int page = 0; page < _pageCount; ++page) {
        Picture& dot = page == _pageIndex ? *_on : *_off;
        const Vector2 size = dot.Size();
        const Vector2 middle{area.X + Cell.X * (float(page) + 0.5f), area.Centre().Y};
        canvas.Draw(dot, place, {middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y}, {0, 0, 1, 1},
                    tint);
    }
}

void PageIndicator::OnClick() {
    if (!ScrollCentre)
        return;
    const float x = Object().ToLocal(Object().Owner().Touch.Current()->Point).X - Bounds().X;
    int dotsBefore = int(x / Cell.X);
    for (auto& page : ScrollCentre->Object().Children())
        if (page->IsSelfActive() && dotsBefore-- == 0)
            return ScrollCentre->CentreOn(*page);
}

void PageIndicator::OnLateFrame() {
    int count = 0;
    int current = 0;
    if (ScrollCentre)
        for (auto& page : ScrollCentre->Object().Children()) {
            if (page.get() == ScrollCentre->Current())
                current = count;
            count += page->IsSelfActive();
        }
    SetActivePage(current);
    SetActivePageCount(count);
}

Grid& PagedPanel::GetOrAddPage(int pageIndex) {
    while (std::ssize(GridPages) <= pageIndex) {
        const SceneObject& first = GridPages.at(0)->Object();
        GridPages.push_back(first.CloneInto(*first.Parent()).Find<Grid>());
    }
    return *GridPages[pageIndex];
}

void PagedPanel::RepositionPageItems(bool deactivateEmpty) {
    for (const Ref<Grid>& grid : GridPages) {
        grid->Reposition();
        grid->Object().SetActive(!deactivateEmpty || !grid->Items().empty());
    }
}

Spring& UiCentreOnTransform::Centre(ScrollView& list, Vector2 position, float clampXMin, float clampXMax,
                                    float strength, bool isWorldPosition) {
    SceneObject& panel = list.Object();
    const Vector2 distance = isWorldPosition
                                 ? (list.Bounds().Centre() - panel.ToLocal(position)) * panel.Scale
                                 : position - panel.Position;
    Vector2 target = panel.Position + list.AlongAxes(distance);
    target.X = std::max(clampXMin, std::min(target.X, clampXMax));
    return Spring::Begin(panel, target, strength);
}

}  // namespace bingo
