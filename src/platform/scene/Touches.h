#pragma once
#include <memory>
#include <vector>

#include "foundation/Event.h"
#include "foundation/Vector2.h"

namespace bingo {

class Scene;
class SceneObject;
class ScrollView;

// A finger on the glass, or the mouse while its button is down. Places are those of the scene.
struct Finger {
    int Id;
    Vector2 Start;
    Vector2 Point;
    Ref<SceneObject> Pressed;   // what it came down on
    bool IsHeard = false;       // by its components; a button that is not clickable takes touches in silence
    bool HasMoved = false;      // further than a tap does
    bool ClicksAtRest = false;  // may be set while it is down: once it has moved, it makes no click
    Ref<ScrollView> Dragged;    // the list that it moves: then it makes none either
};

// Takes the player's fingers to what lies under them. The window, a script and a test all come in here.
//
// A touch hits the foremost widget that IsTouchable, by the order of the UI roots, the depth of its panel and
// its own. Every component of that object then hears OnPress, OnDrag, OnClick and OnHover.
class Touches {
  public:
    explicit Touches(Scene& scene) : _scene(scene) {}

    void Press(Vector2 point, int finger = 0);
    void Move(Vector2 point, int finger = 0);  // a mouse also moves while nothing is pressed
    void Release(int finger = 0);
    void Cancel();                             // the system took all fingers away: nothing is clicked
    void Wheel(Vector2 point, Vector2 steps);  // to the right and up; a touch pad goes both ways
    void Leave() { Hover(nullptr); }           // the mouse is no longer over the window

    Event<> Stirred;        // by each press, move and turn of the wheel, before all else: the player is there
    Event<Finger> Pressed;  // anywhere, before anything there hears it

    SceneObject* Hit(Vector2 point) const;
    Finger* Current() const { return _current; }  // the one whose call is under way, or none
    Finger* FindOn(const SceneObject& object);    // the one that holds it down, or none

  private:
    using FingerPtr = std::shared_ptr<Finger>;  // what it touches may let it go meanwhile
    FingerPtr Find(int finger) const;
    void Hover(SceneObject* object);
    void Lift(FingerPtr finger, bool mayClick);

    Scene& _scene;
    std::vector<FingerPtr> _fingers;
    Finger* _current = nullptr;
    Ref<SceneObject> _hovered;
};

// A tap like that of the player, for tests and scripts. The second form is false when something else lies
// over the middle of the object.
void Tap(Scene& scene, Vector2 point);
bool Tap(const SceneObject& object);

}  // namespace bingo
