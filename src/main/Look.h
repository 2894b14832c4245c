#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/scene/Scene.h"

namespace bingo {

// What a player sees and can reach, for scripts and tests. A path is the name of a visible object, or
// several: "BingoCard_2/bingoButton" is a bingoButton anywhere below BingoCard_2.

// Returns where to tap the object, or nothing if it is hidden, covered, off the screen or not clickable.
std::optional<Vector2> FindTapPlace(const Scene& scene, std::string_view path);
std::optional<Vector2> FindShownPlace(const Scene& scene, std::string_view path);  // reachable or not

Vector2 GetMiddle(const SceneObject& object);

// Returns what a good player would tap now, or nullptr: a square, a ball, a bingo or, if isFiring, a
// power play.
const SceneObject* FindNextInMatch(bool isFiring);

std::vector<SceneObject*> FindAllTappable(const Scene& scene);
std::string GetText(const Widget& widget);                    // of a label, a button or an input
std::vector<std::string> GetShownTexts(const Scene& scene);   // from the back to the front
bool IsTextShown(const Scene& scene, std::string_view text);  // as part of any text

std::string Look(const Scene& scene);  // lists the open screens, the tappable objects and all texts

}  // namespace bingo
