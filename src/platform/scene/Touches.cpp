#include "platform/scene/Touches.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "platform/scene/Layers.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {
namespace {

constexpr float TapRadius = 12;  // in scene units: a finger never lies quite still

// Calls a hook on the running components of an object, last to first. The first is usually a button, whose
// click may hide the object; by then the others, such as its sound, must have been called.
template <class... Args>
void Notify(const Ref<SceneObject>& object, void (Component::*hook)(Args...), Args... args) {
    if (!object)
        return;
    std::vector<Ref<Component>> components;
    for (auto& component : std::views::reverse(object->Components()))
        components.push_back(component.get());
    for (const Ref<Component>& component : components)
        if (component && component->IsRunning())
            Guard([&] { ((*component).*hook)(args...); });
}

bool ReactsToTouches(const Ref<SceneObject>& object) {
    return object && object->Find<Widget>()->ReactsToTouches();
}

// Ends the flings of the lists around an object. Returns whether one was still fast.
bool StopLists(const SceneObject* object) {
    constexpr float Slow = 100;  // units a second; below that, a tap still hits its target
    bool wasMoving = false;
    for (; object; object = object->Parent())
        if (ScrollView* list = object->Find<ScrollView>()) {
            wasMoving |= std::hypot(list->Momentum.X, list->Momentum.Y) > Slow;
            list->Momentum = {};
        }
    return wasMoving;
}

// Finds the nearest list, from the object upwards, that scrolls in the given direction. A DragForwarder
// stands for its target.
ScrollView* FindList(const SceneObject* object, Vector2 direction) {
    for (; object; object = object->Parent()) {
        const auto* forwarder = object->Find<DragForwarder>();
        ScrollView* list =
            forwarder && forwarder->Target ? forwarder->Target.Get() : object->Find<ScrollView>();
        if (list && list->CanMove(direction))
            return list;
    }
    return nullptr;
}

// Sets the current finger during a call, which may be nested.
class InCall {
  public:
    InCall(Finger*& current, Finger& finger) : _current(current), _before(std::exchange(current, &finger)) {}
    ~InCall() { _current = _before; }

  private:
    Finger*& _current;
    Finger* _before;
};

}  // namespace

void Touches::Press(Vector2 point, int finger) {
    Guard([&] { AnyInput.Raise(); });
    Lift(Find(finger), false);  // in case its release was missed
    SceneObject* const pressed = Hit(point);
    const bool isHandled = !StopLists(pressed) && ReactsToTouches(pressed);
    const FingerPtr held = _fingers.emplace_back(std::make_shared<Finger>(
        Finger{.Id = finger, .Start = point, .Point = point, .Pressed = pressed, .IsHandled = isHandled}));
    const InCall call(_current, *held);
    Guard([&] { Pressed.Raise(*held); });
    if (isHandled)
        Notify(held->Pressed, &Component::OnPress, true);
}

void Touches::Move(Vector2 point, int finger) {
    Guard([&] { AnyInput.Raise(); });
    const FingerPtr held = Find(finger);
    if (!held)
        return Hover(Hit(point));
    const Vector2 distance = point - held->Point;
    const Vector2 fromStart = point - held->Start;
    held->Point = point;
    held->HasMoved |= std::hypot(fromStart.X, fromStart.Y) > TapRadius;

    const InCall call(_current, *held);
    if (held->IsHandled)
        Notify(held->Pressed, &Component::OnDrag, distance);
    if (held->HasMoved && !held->Dragged) {
        held->Dragged = FindList(held->Pressed.Get(), fromStart);
        if (held->Dragged)
            Guard([&] { held->Dragged->BeginDrag(); });
    }
    if (held->Dragged)
        Guard([&] { held->Dragged->Drag(distance); });
}

void Touches::Hover(SceneObject* object) {
    const Ref<SceneObject> hovered = object;
    if (hovered == _hovered)
        return;
    Notify(std::exchange(_hovered, hovered), &Component::OnHover, false);
    Notify(hovered, &Component::OnHover, true);
}

void Touches::Release(int finger) {
    Lift(Find(finger), true);
}

void Touches::Cancel() {
    while (!_fingers.empty())
        Lift(_fingers.front(), false);
}

void Touches::Lift(FingerPtr finger, bool mayClick) {
    if (!finger)
        return;
    std::erase(_fingers, finger);
    const InCall call(_current, *finger);
    const bool isClick = mayClick && !finger->Dragged && !(finger->ClicksAtRest && finger->HasMoved) &&
                         ReactsToTouches(finger->Pressed) && Hit(finger->Point) == finger->Pressed.Get();
    if (finger->Dragged)
        Guard([&] { finger->Dragged->EndDrag(); });
    if (!finger->IsHandled)
        return;
    Notify(finger->Pressed, &Component::OnPress, false);
    if (isClick)
        Notify(finger->Pressed, &Component::OnClick);
}

Touches::FingerPtr Touches::Find(int finger) const {
    const auto found = std::ranges::find(_fingers, finger, &Finger::Id);
    return found != _fingers.end() ? *found : nullptr;
}

// A mouse wheel only turns up and down, so it scrolls horizontal lists as well.
void Touches::Wheel(Vector2 point, Vector2 steps) {
    constexpr float Reach = 80;
    Guard([&] { AnyInput.Raise(); });
    const bool isSideways = std::abs(steps.X) > std::abs(steps.Y);
    if (ScrollView* list = isSideways ? nullptr : FindList(Hit(point), {0, 1}))
        list->Roll({0, -steps.Y * Reach});
    else if (ScrollView* row = FindList(Hit(point), {1, 0}))
        row->Roll({(isSideways ? -steps.X : steps.Y) * Reach, 0});
}

SceneObject* Touches::Hit(Vector2 point) const {
    static Layers layers;
    layers.Gather(_scene.Root);
    return layers.Hit(point);
}

Finger* Touches::FindOn(const SceneObject& object) {
    for (const FingerPtr& finger : _fingers)
        if (finger->Pressed.Get() == &object)
            return finger.get();
    return nullptr;
}

void Tap(Scene& scene, Vector2 point) {
    constexpr int OwnFinger = -1;  // so as not to lift a finger of the player
    scene.Touch.Press(point, OwnFinger);
    scene.Touch.Release(OwnFinger);
}

bool Tap(const SceneObject& object) {
    Scene& scene = object.Owner();
    const Widget* widget = object.Find<Widget>();
    const Vector2 middle = object.ToWorld().Apply(widget ? widget->Bounds().Centre() : Vector2());
    const bool isHit = scene.Touch.Hit(middle) == &object;
    Tap(scene, middle);
    return isHit;
}

}  // namespace bingo
