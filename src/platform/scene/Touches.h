#pragma once
#include <memory>
#include <vector>

#include "foundation/Event.h"
#include "foundation/Vector2.h"

namespace bingo {

class Scene;
class SceneObject;
class ScrollView;

// A finger on the screen, or the mouse while its button is down. Points are in scene coordinates.
struct Finger {
    int Id;
    Vector2 Start;
    Vector2 Point;
    Ref<SceneObject> Pressed;  // the object it came down on, or null
    // false if the object isn't notified, as when disabled or touched to stop a fling
    bool IsHandled = false;
    bool HasMoved = false;      // farther than a finger moves by accident
    bool ClicksAtRest = false;  // may be set while it is down: no click once the finger has moved
    Ref<ScrollView> Dragged;    // the list that it scrolls: no click then either
};

// The dispatcher of touches to the objects under them, fed by the window, scripts and tests.
//
// A touch hits the foremost widget that IsTouchable, by the Order of its UiRoot, the Depth of its panel and
// its own Depth. OnPress, OnDrag, OnClick and OnHover are called on every running component of its object.
class Touches {
  public:
    explicit Touches(Scene& scene) : _scene(scene) {}

    void Press(Vector2 point, int finger = 0);
    void Move(Vector2 point, int finger = 0);  // a mouse also moves while nothing is pressed
    void Release(int finger = 0);
    void Cancel();                             // releases all fingers without a click
    void Wheel(Vector2 point, Vector2 steps);  // notches to the right and up; a touch pad sends both at once
    void Leave() { Hover(nullptr); }           // the mouse is no longer over the window

    Event<> AnyInput;       // raised first at each press, move and turn of the wheel: the player is active
    Event<Finger> Pressed;  // raised at each press anywhere, before its object is notified

    SceneObject* Hit(Vector2 point) const;
    Finger* Current() const { return _current; }  // the finger whose hook is running, or null
    Finger* FindOn(const SceneObject& object);    // the finger that presses the object, or null

  private:
    using FingerPtr = std::shared_ptr<Finger>;  // shared, since a hook may release its own finger
    FingerPtr Find(int finger) const;
    void Hover(SceneObject* object);
    void Lift(FingerPtr finger, bool mayClick);

    Scene& _scene;
    std::vector<FingerPtr> _fingers;
    Finger* _current = nullptr;
    Ref<SceneObject> _hovered;
};

// Tap like the player, for tests and scripts. The second form taps the middle of an object, and returns false
// if that hits something else.
void Tap(Scene& scene, Vector2 point);
bool Tap(const SceneObject& object);

}  // namespace bingo
