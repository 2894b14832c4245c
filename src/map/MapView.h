#pragma once
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A range of scroll positions. A scroll position is the x of the map within its window: it falls as the view
// moves to the right, so Left is the larger one.
struct MapRange {
    float Left = 0;
    float Right = 0;
    bool Contains(float position) const { return Right <= position && position <= Left; }
};

// The view of a map, as large as the screen, on the object of a ScrollView. It never scrolls beyond Clamp,
// and springs back if a drag ends close to its limits.
class MapView : public Component {
  public:
    static constexpr MapRange Unclamped{100000, -100000};

    // Springs to a point of the scene. Without isWorldPosition, position.X is a scroll position instead.
    void CentreOn(Vector2 position, float strength, bool isWorldPosition);
    void CheckRangeSpring();  // called at the end of a drag

    void OnCreated() override;
    void OnLateFrame() override;

    MapRange Clamp = Unclamped;
    float ClampOffset = 100;  // how far inside Clamp the view springs back
    float ScrollMomentum = 60;
    float SpringStrength = 6;

  private:
    ScrollView& List() const { return *Ref(Object().Find<ScrollView>()); }
    void FitWindow();
};

// Ranges that a MapView on the same object skips. A view that moves into one is carried to its far side, and
// ignores drags until then.
class MapBounds : public Component {
  public:
    void OnLateFrame() override;

    std::vector<MapRange> MapRanges;
    float Offset = 2;  // how far beyond the range the view is carried
    float SpringStrength = 12;

  private:
    MapRange _target;  // the range being crossed
};

}  // namespace bingo
