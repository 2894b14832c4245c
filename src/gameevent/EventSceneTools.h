#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "map/BingoSceneEventTools.h"
#include "ui/BingoPopup.h"

namespace bingo {

// Any popup of an event, with what its Setup takes: ShowEventPopup<PopupGameEventRules>(event)
template <class T>
T& ShowEventPopup(const auto& subject) {
    return BingoPopup::Show<T>([&](T& popup) { popup.Setup(subject); });
}

}  // namespace bingo

// What the flows need round the map of an event.
namespace bingo::BingoSceneEventTools {

constexpr auto DefaultThemeKey = "Default";

// The two assets of a theme, which share a bundle. An empty key is the default theme.
std::string GetChapterAssetName(std::string_view themeKey);
std::string GetBackgroundAssetNameEvent(std::string_view themeKey);

// A popup for each kind of reward that the server has just paid, one after the other. Only once for each
// answer, and nothing for no event.
Routine<> DisplayProcessedEventRewards(GameEventPtr event);

// After a call that has failed, as perhaps only its answer was lost. Not for long: he has waited already.
Routine<> ReadEventsAgain();

}  // namespace bingo::BingoSceneEventTools
