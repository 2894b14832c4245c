#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/scene/Scene.h"

namespace bingo {

// What a player sees and can reach, for scripts and tests. A path is the name of an object, or several:
// "BingoCard_2/bingoButton" is the one that is shown somewhere below the other.

// Where a tap reaches an object of that path. None while it is hidden, covered, off the screen or not
// clickable.
std::optional<Vector2> FindTapPlace(const Scene& scene, std::string_view path);
std::optional<Vector2> FindShownPlace(const Scene& scene, std::string_view path);  // reached or not

Vector2 GetMiddle(const SceneObject& object);

// What a good player taps now: a called number, a mystery ball, a bingo; a power play if he is firing them.
const SceneObject* FindNextInMatch(bool isFiring);

std::vector<SceneObject*> FindAllTappable(const Scene& scene);
std::string GetText(const Widget& widget);                    // of a label, a button or an input
std::vector<std::string> GetShownTexts(const Scene& scene);   // from the back to the front
bool IsTextShown(const Scene& scene, std::string_view text);  // also as a part of one

std::string Look(const Scene& scene);  // the open screens, all that can be tapped and every text

}  // namespace bingo
