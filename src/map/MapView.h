#pragma once
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A stretch of scroll positions. A scroll position is the x of the map under the window: it falls as the view
// goes to the right, so Left is the larger one.
struct MapRange {
    float Left = 0;
    float Right = 0;
    bool Contains(float position) const { return Right <= position && position <= Left; }
};

// The window on a map, as large as the screen; it is on the object of a ScrollView. The view never passes
// its clamp, and springs back from close to it when the player lets go.
class MapView : public Component {
  public:
    static constexpr MapRange Unclamped{100000, -100000};

    // Springs to a point of the scene, or else to the scroll position that is its x.
    void CentreOn(Vector2 position, float strength, bool isWorldPosition);
    void CheckRangeSpring();  // listens to the end of a drag

    void OnCreated() override;
    void OnLateFrame() override;

    MapRange Clamp = Unclamped;
    float ClampOffset = 100;  // how far inside the clamp it springs back to
    float ScrollMomentum = 60;
    float SpringStrength = 6;

  private:
    ScrollView& List() const { return *Ref(Object().Find<ScrollView>()); }
    void FitWindow();
};

// Skip ranges, beside a MapView: a view that moves into one is carried through to its far side, and heeds no
// finger until it is there.
class MapBounds : public Component {
  public:
    void OnLateFrame() override;

    std::vector<MapRange> MapRanges;
    float Offset = 2;  // how far beyond the range it aims
    float SpringStrength = 12;

  private:
    MapRange _target;  // that is being crossed
};

}  // namespace bingo
