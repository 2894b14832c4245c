#include "map/MapView.h"

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "ui/Paging.h"

namespace bingo {

FIELDS(MapRange, Left, Right)
FIELDS(MapView, Clamp, ClampOffset, ScrollMomentum, SpringStrength)
FIELDS(MapBounds, Offset, SpringStrength)

void MapView::OnCreated() {
    List().MomentumAmount = ScrollMomentum;
    List().DragFinished.Add({this, &MapView::CheckRangeSpring});
    FitWindow();
}

void MapView::CentreOn(Vector2 position, float strength, bool isWorldPosition) {
    FitWindow();  // the map may never have been shown
    UiCentreOnTransform::Centre(List(), position, Unclamped.Right, Unclamped.Left, strength, isWorldPosition);
}

void MapView::CheckRangeSpring() {
    const float position = Object().Position.X;
    if (position > Clamp.Left - ClampOffset)
        CentreOn({Clamp.Left - ClampOffset, 0}, SpringStrength, false);
    else if (position < Clamp.Right + ClampOffset)
        CentreOn({Clamp.Right + ClampOffset, 0}, SpringStrength, false);
}

void MapView::OnLateFrame() {
    float& position = Object().Position.X;
    if (!Clamp.Contains(position)) {
        position = position > Clamp.Left ? Clamp.Left : Clamp.Right;
        List().Momentum = {};
    }
    FitWindow();
}

// Makes the window cover the screen, wherever the map has moved.
void MapView::FitWindow() {
    Panel& panel = Object().FindOrAdd<Panel>();
    panel.ClipSize = Ref(Object().FindAbove<UiRoot>())->Size();
    panel.ClipOffset = Object().Position * -1;
}

void MapBounds::OnLateFrame() {
    ScrollView& list = *Ref(Object().Find<ScrollView>());
    const float position = Object().Position.X;
    const Spring* const pull = Object().Find<Spring>();
    const bool isSentElsewhere = pull && pull->IsRunning();  // to another room, during a drag
    for (const MapRange& range : MapRanges) {
        if (!list.MovementOverride || isSentElsewhere || !range.Contains(position) || list.Momentum.X == 0)
            continue;
        const float farSide = list.Momentum.X < 0 ? range.Right - Offset : range.Left + Offset;
        Ref(Object().Find<MapView>())->CentreOn({farSide, 0}, SpringStrength, false);
        list.MovementOverride = false;
        _target = range;
        BingoService::Audio->PlaySfx("aud_sfx_extraDaubFly");
    }

    if (list.MovementOverride || (_target.Right < position && position < _target.Left))
        return;
    list.MovementOverride = true;
    // Don't stop a spring that a tap has started meanwhile.
    Spring& spring = Object().FindOrAdd<Spring>();
    if (spring.Strength == SpringStrength)
        spring.Stop();
}

}  // namespace bingo
