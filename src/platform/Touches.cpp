#include "platform/Touches.h"

#include <algorithm>
#include <cmath>

#include "platform/Layers.h"
#include "platform/Scrolling.h"

namespace bingo {
namespace {

constexpr float TapRadius = 12;  // in the scene: a finger never lies quite still

// All components of the object hear it, behind a barrier each.
template <class... Args>
void Notify(const Ref<SceneObject>& object, void (Component::*hook)(Args...), Args... args) {
    if (!object)
        return;
    std::vector<Ref<Component>> components;
    for (auto& component : object->Components())
        components.push_back(component.get());
    for (const Ref<Component>& component : components)
        if (component && component->IsRunning())
            Guard([&] { ((*component).*hook)(args...); });
}

bool Answers(const Ref<SceneObject>& object) {
    return object && object->Find<Widget>()->AnswersTouches();
}

// Stops the lists that an object lies in. False when none was on its way.
bool StopLists(const SceneObject* object) {
    constexpr float Slow = 100;  // units a second: nobody would miss what he taps
    bool wasMoving = false;
    for (; object; object = object->Parent())
        if (ScrollView* list = object->Find<ScrollView>()) {
            wasMoving |= std::hypot(list->Momentum.X, list->Momentum.Y) > Slow;
            list->Momentum = {};
        }
    return wasMoving;
}

// The nearest list that moves that way; a forwarder leads to another one.
ScrollView* FindList(const SceneObject* object, Vector2 way) {
    for (; object; object = object->Parent()) {
        const auto* forwarder = object->Find<DragForwarder>();
        ScrollView* list =
            forwarder && forwarder->Target ? forwarder->Target.Get() : object->Find<ScrollView>();
        if (list && list->CanMove(way))
            return list;
    }
    return nullptr;
}

}  // namespace

void Touches::Press(Vector2 point, int finger) {
    Lift(finger, false);  // in case its end was missed
    SceneObject* const pressed = Hit(point);
    _current = &_fingers.emplace_back(Finger{.Id = finger,
                                             .Start = point,
                                             .Point = point,
                                             .Pressed = pressed,
                                             .IsHeard = !StopLists(pressed) && Answers(pressed)});
    Guard([&] { Pressed.Raise(*_current); });
    if (_current->IsHeard)
        Notify(_current->Pressed, &Component::OnPress, true);
    _current = nullptr;
}

void Touches::Move(Vector2 point, int finger) {
    const auto found = std::ranges::find(_fingers, finger, &Finger::Id);
    if (found == _fingers.end()) {
        const Ref<SceneObject> hovered = Hit(point);
        if (hovered == _hovered)
            return;
        Notify(std::exchange(_hovered, hovered), &Component::OnHover, false);
        Notify(hovered, &Component::OnHover, true);
        return;
    }

    const Vector2 distance = point - found->Point;
    const Vector2 way = point - found->Start;
    found->Point = point;
    found->HasMoved |= std::hypot(way.X, way.Y) > TapRadius;
    _current = &*found;
    if (found->IsHeard)
        Notify(found->Pressed, &Component::OnDrag, distance);
    if (found->HasMoved && !found->Dragged) {
        found->Dragged = FindList(found->Pressed.Get(), way);
        if (found->Dragged)
            found->Dragged->BeginDrag();
    }
    if (found->Dragged)
        found->Dragged->Drag(distance);
    _current = nullptr;
}

void Touches::Release(int finger) {
    Lift(finger, true);
}

void Touches::Cancel() {
    while (!_fingers.empty())
        Lift(_fingers.front().Id, false);
}

void Touches::Lift(int finger, bool mayClick) {
    const auto found = std::ranges::find(_fingers, finger, &Finger::Id);
    if (found == _fingers.end())
        return;
    std::list<Finger> lifted;
    lifted.splice(lifted.end(), _fingers, found);
    if (found->Dragged)
        found->Dragged->EndDrag();
    if (!found->IsHeard)
        return;
    _current = &*found;
    const bool isClick = mayClick && !found->Dragged && !(found->ClicksAtRest && found->HasMoved) &&
                         Answers(found->Pressed) && Hit(found->Point) == found->Pressed.Get();
    Notify(found->Pressed, &Component::OnPress, false);
    if (isClick)
        Notify(found->Pressed, &Component::OnClick);
    _current = nullptr;
}

void Touches::Wheel(Vector2 point, float steps) {
    constexpr float Reach = 80;
    if (ScrollView* list = FindList(Hit(point), {0, 1}))
        list->MoveBy({0, -steps * Reach});
    else if (ScrollView* row = FindList(Hit(point), {1, 0}))
        row->MoveBy({steps * Reach, 0});
}

SceneObject* Touches::Hit(Vector2 point) const {
    static Layers layers;
    layers.Gather(_scene.Root);
    for (int i = layers.Count() - 1; i >= 0; --i) {
        const Layers::Layer& layer = layers.At(i);
        if (layer.Shown->IsTouchable && layer.Shown->Bounds().Contains(layer.Place.Inverse().Apply(point)) &&
            layers.IsThrough(layer.Window, point))
            return &layer.Shown->Object();
    }
    return nullptr;
}

Finger* Touches::FindOn(const SceneObject& object) {
    const auto found =
        std::ranges::find(_fingers, &object, [](const Finger& finger) { return finger.Pressed.Get(); });
    return found != _fingers.end() ? &*found : nullptr;
}

void Tap(Scene& scene, Vector2 point) {
    scene.Touch.Press(point);
    scene.Touch.Release();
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
