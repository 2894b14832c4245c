#pragma once
#include <map>

#include "tools/monkey/Cage.h"

namespace bingo {

// The monkey's touches and keys. Dragging, holding and most others take game time; a tap takes none.
class Hands {
  public:
    explicit Hands(Cage& cage) : _cage(cage) {}

    void DoAnything();
    void HeadForMap();  // taps what leads to the map, and avoids quitting
    bool PlayWell();    // returns false if it taps nothing
    void PressKey(Key key);

    int BirthYear = 1984;
    std::vector<std::string> Likes;  // parts of the names of preferred objects

  private:
    SceneObject* Choose(const std::vector<SceneObject*>& tappable, bool headsForMap);
    bool EnterBirthYear();
    void TapOn(const SceneObject& object);
    void TapTwo();
    void Hold(const SceneObject& object);
    void Drag(Vector2 from);
    void Type();
    Vector2 AnyPlace();

    Cage& _cage;
    std::map<std::string, int> _tapCounts;  // by screen and kind
};

}  // namespace bingo
