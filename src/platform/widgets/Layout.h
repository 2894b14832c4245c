#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

ENUM(Arrangement, Horizontal, Vertical)

// Lays its active children out in cells of one size, row by row, or column by column when it is vertical.
class Grid : public Component {
  public:
    Vector2 Cell{100, 100};
    bingo::Arrangement Arrangement = Arrangement::Horizontal;
    std::int32_t PerLine = 0;             // 0: a single line
    bingo::Pivot Pivot = Pivot::TopLeft;  // the cell there lies on the grid's own place
    bool KeepsGaps = false;               // hidden children keep their cells

    void Reposition();  // by itself only when it starts
    std::vector<SceneObject*> Items() const;
    void OnStarted() override { Reposition(); }
};

// Lays its active children out by the room that each takes, in columns as wide as their widest.
class Table : public Component {
  public:
    std::int32_t Columns = 1;  // 0: a single row
    Vector2 Padding;           // round each

    void Reposition();  // by itself only when it starts
    void OnStarted() override { Reposition(); }
};

// Keeps its object at a side or corner of another one, or of the screen when it has no target. It moves only
// when that place does, so that the object may come in from elsewhere.
class SideAnchor : public Component {
  public:
    Ref<SceneObject> Target;
    Pivot Side = Pivot::Center;
    Vector2 Share;   // of the target's size, beyond that side
    Vector2 Offset;  // in units

    void Apply();
    void OnEnabled() override { Apply(); }
    void OnLateFrame() override;

  private:
    Vector2 Place() const;
    Vector2 _place;
};

// Where a side of a widget lies: at a share of the target's width or height, and so many units beyond.
struct SidePlace {
    float Share = 0;
    float Offset = 0;
    Ref<SceneObject> Target = {};  // none: the one of RectAnchors
};

// Stretches the widget or window of its object between four places of a target, or of the screen.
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
