#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// A list that the player can drag. It belongs on the panel's object, which it moves. A fling keeps it moving,
// and content pulled beyond its end comes back.
class ScrollView : public Widget {
  public:
    ScrollView();

    bool IsHorizontal = false;
    bool IsVertical = true;
    bool RestrictsWithinPanel = true;  // brings content back into the window
    bool MovementOverride = true;      // if false, only springs and resets move it
    float MomentumAmount = 35;         // how far a fling goes
    Event<> DragStarted;
    Event<> DragFinished;
    Event<> PositionReset;

    Vector2 Momentum;                       // in units a second
    void MoveBy(Vector2 distance);          // the content, not the window
    void ResetPosition();                   // to the beginning, at the upper left
    bool CanMove(Vector2 direction) const;  // whether it scrolls in this direction
    bool IsDragging() const { return _isDragging; }
    // The distance of the wheel's last turn; 0 once the wheel rests.
    Vector2 WheelDistance() const { return _wheelDistance; }
    Rect ContentBounds() const;                 // of its content (see AddBounds), in its object's coordinates
    Vector2 AlongAxes(Vector2 distance) const;  // the part along the axes that scroll

    void OnCreated() override;
    void OnFrame() override;
    Rect Bounds() const override;  // the panel's window, if it has one

  private:
    friend class Touches;
    void BeginDrag();
    void Drag(Vector2 worldDistance);
    void EndDrag();
    void Roll(Vector2 distance);   // by the wheel: a drag until the wheel rests
    Vector2 DistanceBack() const;  // how far the content must move back

    Vector2 _dragged;  // since the last frame
    Vector2 _wheelDistance;
    bool _isDragging = false;
    bool _isSettling = false;  // has moved, and not yet come to rest
};

// Pulls its object towards a place in its parent, faster the farther away it is. A panel's window stays where
// it is. Strength 6 covers 95% of the way in half a second, 12 in half of that.
class Spring : public Component {
  public:
    static Spring& Begin(SceneObject& object, Vector2 target, float strength);
    void Stop() { SetEnabled(false); }

    Vector2 Target;
    float Strength = 8;
    Event<> Finished;

    void OnFrame() override;
};

// Scrolls the list around it to centre one of its children: the nearest when first shown, after a reset and
// after each drag. The wheel moves on by at least one child, if there is one.
class CentreOnChild : public Component {
  public:
    float SpringStrength = 8;
    Event<Ref<SceneObject>> Centred;  // a child was chosen, and starts to move to the centre
    Event<Ref<SceneObject>> Arrived;

    void CentreOn(SceneObject& child);
    SceneObject* Current() const { return _current.Get(); }

    void OnLateFrame() override;

  private:
    ScrollView* ListAbove();  // subscribes to it the first time
    void Pull();
    void CentreOnNearest();
    void OnPositionReset();
    void OnDragFinished();
    void OnArrived();

    Ref<ScrollView> _list;
    Ref<SceneObject> _current;
    bool _isLaidOut = false;  // if false, OnLateFrame centres a child
};

// Makes drags on its object and the object's children move Target instead of the lists above, if Target
// scrolls in their direction.
class DragForwarder : public Component {
  public:
    Ref<ScrollView> Target;
};

}  // namespace bingo
