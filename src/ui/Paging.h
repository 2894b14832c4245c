#pragma once
#include "platform/Layout.h"
#include "platform/Scrolling.h"

namespace bingo {

// The dots below a row of pages: one for each page that is shown, lit for the one in the middle. A tap on a
// dot brings its page there.
class PageIndicator : public Widget {
  public:
    PageIndicator() { IsTouchable = true; }

    Ref<CentreOnChild> ScrollCentre;  // the pages are its children
    Vector2 Cell{44, 64};             // the room of a dot, for the finger

    void OnClick() override;
    Vector2 ShownSize() const override { return Cell * Vector2{float(Pages().size()), 1}; }
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    std::vector<SceneObject*> Pages() const;
    PicturePtr _on, _off;
};

// Pages with a grid of items each.
class PagedPanel : public Component {
  public:
    List<Ref<Grid>> GridPages;

    void RepositionPageItems(bool deactivateEmpty);
};

struct UiCentreOnTransform {
    // Brings a point of the list's content to the middle of its window. The limits are those of the list's
    // own place. For a place that is known, Spring::Begin does it.
    static Spring& Centre(ScrollView& list, Vector2 worldPoint, float strength, float minX = -100'000,
                          float maxX = 100'000);
};

}  // namespace bingo
