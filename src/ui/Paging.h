#pragma once
#include <algorithm>

#include "platform/widgets/Layout.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A row of dots, of which one is lit: its owner says how many, and which.
class UIDynamicPageIndicator : public Widget {
  public:
    Vector2 Cell{44, 64};  // the room of a dot, for the finger

    void SetActivePageCount(int pageCount) { _pageCount = std::max(pageCount, 0); }
    void SetActivePage(int pageIndex);  // the row grows until it has that dot

    Vector2 ShownSize() const override { return Cell * Vector2{float(_pageCount), 1}; }
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    int _pageCount = 0;
    int _pageIndex = 0;
    PicturePtr _on, _off;
};

// The dots below a row of pages: one for each page that is shown, lit for the one in the middle. A tap on a
// dot brings its page there.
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

    Grid& GetOrAddPage(int pageIndex);  // those that are missing are made like the first, and empty
    void RepositionPageItems(bool deactivateEmpty);
};

struct UiCentreOnTransform {
    // Brings a point of the scene to the middle of the list's window; a position that is none of the scene is
    // where the list itself is to go. The limits are those of the list's own place.
    static Spring& Centre(ScrollView& list, Vector2 position, float clampXMin, float clampXMax,
                          float strength, bool isWorldPosition = true);
};

}  // namespace bingo
