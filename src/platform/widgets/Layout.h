#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

ENUM(Arrangement, Horizontal, Vertical)

// A grid of equal cells for its active children, filled row by row, or column by column if Vertical.
class Grid : public Component {
  public:
    Vector2 Cell{100, 100};
    bingo::Arrangement Arrangement = Arrangement::Horizontal;
    std::int32_t PerLine = 0;             // 0: a single line
    bingo::Pivot Pivot = Pivot::TopLeft;  // where its own place is among the cells: for TopLeft, in the first
    bool KeepsGaps = false;               // hidden children keep their cells

    void Reposition();  // called automatically only at the start
    std::vector<SceneObject*> Items() const;
    void OnStarted() override { Reposition(); }
};

// A table of its active children, with columns and rows as large as their largest cell.
class Table : public Component {
  public:
    std::int32_t Columns = 1;  // 0: a single row
    Vector2 Padding;           // around each child

    void Reposition();  // called automatically only at the start
    void OnStarted() override { Reposition(); }
};

// An anchor at a side, a corner or the middle of the target, or of the screen if Target is null. It moves its
// object only when enabled or when that place changes, so that a tween can move it in between.
class SideAnchor : public Component {
  public:
    Ref<SceneObject> Target;
    Pivot Side = Pivot::Center;
    Vector2 Share;   // added, as a share of the target's size
    Vector2 Offset;  // added, in units

    void Apply();
    void OnEnabled() override { Apply(); }
    void OnLateFrame() override;

  private:
    Vector2 Place() const;
    Vector2 _place;
};

// The place of a widget's side: at a share of the target's width or height, plus an offset in units.
struct SidePlace {
    float Share = 0;
    float Offset = 0;
    Ref<SceneObject> Target = {};  // if null, the Target of RectAnchors
};

// Anchors for the four sides of its object's widget or window, relative to a target or the screen.
class RectAnchors : public Component {
  public:
    Ref<SceneObject> Target;
    SidePlace Left{0}, Right{1}, Bottom{0}, Top{1};

    void Apply();
    void OnEnabled() override { Apply(); }
    void OnLateFrame() override;

  private:
    Rect Place() const;
    Rect _place;
};

}  // namespace bingo
