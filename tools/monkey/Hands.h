#pragma once
#include <map>

#include "tools/monkey/Cage.h"

namespace bingo {

// All that the monkey does on the glass and on the keys. Each act takes its time.
class Hands {
  public:
    explicit Hands(Cage& cage) : _cage(cage) {}

    void DoAnything();
    void HeadForMap();  // as one who wants to get there, and never out of the game
    bool PlayWell();    // false when no match asks for a tap
    void PressKey(Key key);

    int BirthYear = 1984;
    std::vector<std::string> Likes;  // parts of the names of what he is drawn to

  private:
    SceneObject* Choose(const std::vector<SceneObject*>& tappable, bool headsForMap);
    bool TellYear();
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
