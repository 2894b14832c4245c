#pragma once
#include <algorithm>

#include "platform/widgets/Layout.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A row of dots, with one lit. Its owner sets how many there are, and which is lit.
class UIDynamicPageIndicator : public Widget {
  public:
    Vector2 Cell{44, 64};  // the area of a dot, large enough for a finger

    void SetActivePageCount(int pageCount) { _pageCount = std::max(pageCount, 0); }
    void SetActivePage(int pageIndex);  // adds dots if there are too few

    Vector2 ShownSize() const override { return Cell * Vector2{float(_pageCount), 1}; }
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    int _pageCount = 0;
    int _pageIndex = 0;
    PicturePtr _on, _off;
};

// The dots below a row of pages: one for each active page, lit for the current one. Tapping a dot scrolls to
// its page.
class PageIndicator : public UIDynamicPageIndicator {
  public:
    PageIndicator() { IsTouchable = true; }

    Ref<CentreOnChild> ScrollCentre;  // the pages are its children

    void OnClick() override;
    void OnLateFrame() override;
};

// Pages with a grid of items each.
class PagedPanel : public Component {
  public:
    List<Ref<Grid>> GridPages;

    Grid& GetOrAddPage(int pageIndex);  // creates missing pages from the template of the first
    void RepositionPageItems(bool deactivateEmpty);
};

struct UiCentreOnTransform {
    // Scrolls until a point of the scene is in the middle of the list's window. If isWorldPosition is false,
    // position is where to move the list itself. The limits apply to the position of the list.
    static Spring& Centre(ScrollView& list, Vector2 position, float clampXMin, float clampXMax,
                          float strength, bool isWorldPosition = true);
};

}  // namespace bingo
