#pragma once
#include <set>
#include <string>
#include <vector>

#include "platform/scene/Scene.h"

namespace bingo {

// What is wrong with the top screen, or with all that is seen when none is open; a sentence each.
std::vector<std::string> FindFaultsOfTexts(Scene& scene);
std::vector<std::string> FindFaultsOfButtons(Scene& scene, bool mayBeCovered);

// By the names of their classes.
std::set<std::string> GetShownScreens(const Scene& scene);
std::set<std::string> GetAllScreens();

}  // namespace bingo
