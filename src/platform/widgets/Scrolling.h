#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Lets the player drag all that lies in a panel; belongs on the panel's object, which it moves. A fling
// carries on, and what was pulled beyond its end comes back.
class ScrollView : public Widget {
  public:
    ScrollView();

    bool IsHorizontal = false;
    bool IsVertical = true;
    bool RestrictsWithinPanel = true;  // brings the content back to the window
    bool MovementOverride = true;      // off: only a spring moves it
    float MomentumAmount = 35;         // how far a fling carries
    Event<> DragStarted;
    Event<> DragFinished;
    Event<> PositionReset;

    Vector2 Momentum;                 // in units a second
    void MoveBy(Vector2 distance);    // the content, not the window
    void ResetPosition();             // to its beginning, at the upper left
    bool CanMove(Vector2 way) const;  // rather along it than across
    bool IsDragging() const { return _isDragging; }
    Vector2 Rolled() const { return _rolled; }  // by the last notch, in a drag of the wheel; else 0
    Rect ContentBounds() const;                 // of all that is seen in it, in its own units
    Vector2 OnMyAxes(Vector2 distance) const;   // the part of it that it can move

    void OnCreated() override;
    void OnFrame() override;
    Rect Bounds() const override;  // the panel's window

  private:
    friend class Touches;
    void BeginDrag();
    void Drag(Vector2 worldDistance);
    void EndDrag();
    void Roll(Vector2 distance);  // by the wheel: a drag that ends when the wheel rests
    Vector2 WayBack() const;      // 0 while the content fills the window

    Vector2 _dragged;  // since the last frame
    Vector2 _rolled;
    bool _isDragging = false;
    bool _isSettling = false;  // it moved, and has not come to rest
};

// Pulls its object towards a place in its parent, the faster the farther it is. A panel's window stays where
// it is. Strength 6 takes half a second, 12 half of that.
class Spring : public Component {
  public:
    static Spring& Begin(SceneObject& object, Vector2 target, float strength);
    void Stop() { SetEnabled(false); }

    Vector2 Target;
    float Strength = 8;
    Event<> Finished;

    void OnFrame() override;
};

// Brings one of its children to the middle of the list that it lies in, and the nearest one when it is first
// shown, when the list is reset and whenever a drag ends. The wheel brings at least the next one.
class CentreOnChild : public Component {
  public:
    float SpringStrength = 8;
    Event<Ref<SceneObject>> Centred;  // the child that was chosen, which now comes
    Event<Ref<SceneObject>> Arrived;

    void CentreOn(SceneObject& child);
    SceneObject* Current() const { return _current.Get(); }

    void OnLateFrame() override;

  private:
    ScrollView* ListAbove();  // listens to it from then on
    void Pull();
    void CentreOnNearest();
    void OnPositionReset();
    void OnDragFinished();
    void OnArrived();

    Ref<ScrollView> _list;
    Ref<SceneObject> _current;
    bool _isLaidOut = false;  // the children have their places only when they are shown
};

// Drags on its object or below move that list instead of the nearest one above.
class DragForwarder : public Component {
  public:
    Ref<ScrollView> Target;
};

}  // namespace bingo
