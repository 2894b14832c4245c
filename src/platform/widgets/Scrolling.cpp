#include "platform/widgets/Scrolling.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace bingo {

FIELDS(ScrollView, BASE(Widget), IsHorizontal, IsVertical, RestrictsWithinPanel, MovementOverride,
       MomentumAmount, DragStarted, DragFinished)
FIELDS(Spring, Target, Strength, Finished)
FIELDS(CentreOnChild, SpringStrength)
FIELDS(DragForwarder, Target)

namespace {

constexpr float Stillness = 0.5f;  // units; less is invisible

// Returns the share of its way that an exponentially slowing movement has covered.
float ShareOfWay(float strength, double seconds) {
    return 1 - std::exp(-strength * float(seconds));
}

// Moves an object, but not the window of its panel.
void MoveContent(SceneObject& object, Vector2 distance) {
    object.Position += distance;
    Panel* panel = object.Find<Panel>();
    if (!panel || distance == Vector2{})
        return;
    const Matrix toOwn = object.ToParent().Inverse();
    panel->ClipOffset = panel->ClipOffset - Matrix{toOwn.Xx, toOwn.Xy, toOwn.Yx, toOwn.Yy}.Apply(distance);
    panel->ClipMoved.Raise();
}

// Stops the spring and the momentum of a list.
void Halt(SceneObject& object) {
    if (Spring* spring = object.Find<Spring>())
        spring->Stop();
    if (ScrollView* list = object.Find<ScrollView>())
        list->Momentum = {};
}

// Returns how far the content must move on an axis to cover the window again, or to align with its start.
float DistanceBackOnAxis(float start, float end, float windowStart, float windowEnd) {
    if (end - start <= windowEnd - windowStart || start > windowStart)
        return windowStart - start;
    return std::max(windowEnd - end, 0.0f);
}

}  // namespace

ScrollView::ScrollView() {
    IsTouchable = true;
    Depth = std::numeric_limits<std::int32_t>::min();  // behind its content
}

void ScrollView::OnCreated() {
    Object().FindOrAdd<Panel>();
}

Rect ScrollView::Bounds() const {
    const Panel* panel = Object().Find<Panel>();
    return panel && panel->HasWindow() ? panel->Window() : Widget::Bounds();
}

Rect ScrollView::ContentBounds() const {
    std::optional<Rect> bounds;
    for (auto& child : Object().Children())
        AddBounds(*child, child->ToParent(), bounds);
    return bounds.value_or(Rect{0, 0, 0, 0});
}

void ScrollView::MoveBy(Vector2 distance) {
    if (!MovementOverride)
        return;
    MoveContent(Object(), distance);
    _isSettling = true;
}

void ScrollView::ResetPosition() {
    const Rect window = Bounds();
    const Rect content = ContentBounds();
    Vector2 distance{window.X - content.X, window.Y + window.Height - content.Y - content.Height};
    if (content.Width == 0 && content.Height == 0)
        distance = Object().FindOrAdd<Panel>().ClipOffset;  // back to where it began
    Halt(Object());
    MoveContent(Object(), AlongAxes(distance) * Object().Scale);
    PositionReset.Raise();
}

Vector2 ScrollView::AlongAxes(Vector2 distance) const {
    return {IsHorizontal ? distance.X : 0, IsVertical ? distance.Y : 0};
}

Vector2 ScrollView::DistanceBack() const {
    if (!RestrictsWithinPanel)
        return {};
    const Rect window = Bounds();
    const Rect content = ContentBounds();
    const float x =
        DistanceBackOnAxis(content.X, content.X + content.Width, window.X, window.X + window.Width);
    // Measure y downwards, since a list begins at the top.
    const float y =
        DistanceBackOnAxis(-content.Y - content.Height, -content.Y, -window.Y - window.Height, -window.Y);
    return AlongAxes({x, -y}) * Object().Scale;
}

bool ScrollView::CanMove(Vector2 direction) const {
    if (!MovementOverride || !IsRunning())
        return false;
    return std::abs(direction.X) > std::abs(direction.Y) ? IsHorizontal : IsVertical;
}

void ScrollView::BeginDrag() {
    Halt(Object());
    Object().Owner().CancelCalls({this, &ScrollView::EndDrag});
    _dragged = _wheelDistance = {};
    if (!std::exchange(_isDragging, true))
        DragStarted.Raise();
}

void ScrollView::Drag(Vector2 worldDistance) {
    if (!MovementOverride)
        return;
    const SceneObject* parent = Object().Parent();
    Vector2 distance = AlongAxes(parent->ToLocal(worldDistance) - parent->ToLocal({}));

    // Beyond its end, the list follows the finger only half as far.
    const Vector2 back = DistanceBack();
    if (back.X * distance.X < 0)
        distance.X /= 2;
    if (back.Y * distance.Y < 0)
        distance.Y /= 2;
    MoveBy(distance);
    _dragged += distance;
}

void ScrollView::EndDrag() {
    if (std::exchange(_isDragging, false))
        DragFinished.Raise();
    if (std::exchange(_wheelDistance, {}) != Vector2{})
        Momentum = {};  // a wheel that rests doesn't fling
}

void ScrollView::Roll(Vector2 distance) {
    constexpr double RestSeconds = 0.15;
    BeginDrag();
    Object().Owner().CallLater({this, &ScrollView::EndDrag}, RestSeconds);
    MoveBy(distance);
    MoveBy(DistanceBack());  // only a finger can pull it beyond its end
    _wheelDistance = distance;
    Momentum = distance * float(1 / RestSeconds);
}

void ScrollView::OnFrame() {
    const double seconds = Object().Owner().Time.FrameSeconds;
    if (seconds <= 0)
        return;
    if (_isDragging) {
        const Vector2 speed = std::exchange(_dragged, {}) * float(1 / seconds);
        if (_wheelDistance == Vector2{})
            Momentum = Mix(Momentum, speed, 0.5f);  // evens out a trembling finger
        return;
    }
    if (const Spring* spring = Object().Find<Spring>(); spring && spring->IsRunning()) {
        Momentum = {};  // a drag during the spring would carry it past the target
        return;
    }
    if (!_isSettling)
        return;

    constexpr float UsualAmount = 35;
    constexpr float Friction = 4;
    constexpr float PullBack = 12;
    const Vector2 back = DistanceBack();
    if (std::hypot(Momentum.X, Momentum.Y) * seconds < Stillness && std::hypot(back.X, back.Y) < Stillness) {
        MoveBy(back);
        Momentum = {};
        _isSettling = false;
        return;
    }
    const float slowing =
        back == Vector2{} ? Friction * UsualAmount / std::max(MomentumAmount, 1.0f) : PullBack;
    const Vector2 before = Momentum;
    Momentum = Momentum * (1 - ShareOfWay(slowing, seconds));
    MoveBy((before - Momentum) * (1 / slowing) + back * ShareOfWay(PullBack, seconds));
}

Spring& Spring::Begin(SceneObject& object, Vector2 target, float strength) {
    Halt(object);
    Spring& spring = object.FindOrAdd<Spring>();
    spring.Target = target;
    spring.Strength = strength;
    spring.SetEnabled(true);
    return spring;
}

void Spring::OnFrame() {
    const Vector2 distance = Target - Object().Position;
    const bool isThere = std::hypot(distance.X, distance.Y) < Stillness;
    MoveContent(Object(),
                isThere ? distance : distance * ShareOfWay(Strength, Object().Owner().Time.FrameSeconds));
    if (!isThere)
        return;
    Stop();
    Finished.Raise();
}

ScrollView* CentreOnChild::ListAbove() {
    if (!_list && (_list = Object().FindAbove<ScrollView>())) {
        _list->DragFinished.Add({this, &CentreOnChild::OnDragFinished});
        _list->PositionReset.Add({this, &CentreOnChild::OnPositionReset});
    }
    return _list.Get();
}

void CentreOnChild::OnPositionReset() {
    _current = {};
    _isLaidOut = false;
}

void CentreOnChild::OnLateFrame() {
    const ScrollView* const list = ListAbove();
    if (_isLaidOut || !list || list->IsDragging())
        return;
    const Spring* const spring = list->Object().Find<Spring>();
    const bool isSentElsewhere = spring && spring->IsRunning();
    if (_current)
        Pull();
    else if (!isSentElsewhere)
        CentreOnNearest();
    _isLaidOut = _current || isSentElsewhere;  // otherwise the children are still to come
}

void CentreOnChild::CentreOn(SceneObject& child) {
    _current = &child;
    _isLaidOut &= IsRunning();
    if (ListAbove())
        Pull();
    Centred.Raise(_current);
}

void CentreOnChild::Pull() {
    SceneObject& list = _list->Object();
    const Vector2 distance = _list->Bounds().Centre() - list.ToLocal(_current->WorldPosition());
    Spring& spring =
        Spring::Begin(list, list.Position + _list->AlongAxes(distance) * list.Scale, SpringStrength);
    spring.Finished.Remove({this, &CentreOnChild::OnArrived});
    spring.Finished.Add({this, &CentreOnChild::OnArrived});
}

void CentreOnChild::OnArrived() {
    if (_current)
        Arrived.Raise(_current);
}

void CentreOnChild::OnDragFinished() {
    if (IsRunning())
        CentreOnNearest();
}

// Centres the nearest child, looking a little ahead in the direction of a fling.
void CentreOnChild::CentreOnNearest() {
    constexpr float SecondsAhead = 0.2f;
    const Vector2 wheelDistance = _list->WheelDistance();
    const Vector2 aim =
        _list->Bounds().Centre() - _list->Momentum * (wheelDistance == Vector2{} ? SecondsAhead : 0);
    const auto placeOf = [&](const SceneObject& child) {
        return _list->Object().ToLocal(child.WorldPosition());
    };
    const auto isWithTheWheel = [&](const SceneObject& child) {
        if (wheelDistance == Vector2{} || !_current)
            return true;
        const Vector2 fromChild = placeOf(*_current) - placeOf(child);
        return fromChild.X * wheelDistance.X + fromChild.Y * wheelDistance.Y > 0;
    };

    SceneObject* nearest = nullptr;
    float leastDistance = 0;
    for (auto& child : Object().Children()) {
        const Vector2 fromAim = _list->AlongAxes(placeOf(*child) - aim);
        const float distance = std::hypot(fromAim.X, fromAim.Y);
        if (!child->IsActive() || !isWithTheWheel(*child) || (nearest && distance >= leastDistance))
            continue;
        nearest = child.get();
        leastDistance = distance;
    }
    if (!nearest && _current && _current->IsActive())
        nearest = _current.Get();  // no child is left in the wheel's direction
    if (nearest)
        CentreOn(*nearest);
}

}  // namespace bingo
