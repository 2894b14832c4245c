#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "map/BingoSceneEventTools.h"
#include "ui/BingoPopup.h"

namespace bingo {

// Shows a popup of an event. The subject is what its Setup takes: ShowEventPopup<PopupGameEventRules>(event)
template <class T>
T& ShowEventPopup(const auto& subject) {
    return BingoPopup::Show<T>([&](T& popup) { popup.Setup(subject); });
}

}  // namespace bingo

// What the flows need around the map of an event.
namespace bingo::BingoSceneEventTools {

constexpr auto DefaultThemeKey = "Default";

// The two assets of a theme, which share a bundle. An empty key is the default theme.
std::string GetChapterAssetName(std::string_view themeKey);
std::string GetBackgroundAssetNameEvent(std::string_view themeKey);

// Shows a popup for each kind of reward that the server has just paid, once for each response. Does nothing
// for nullptr.
Routine<> DisplayProcessedEventRewards(GameEventPtr event);

// Reads the events and the player's state again, for example if the response to a request was lost. Stops
// waiting after ten seconds.
Routine<> ResyncEvents();

}  // namespace bingo::BingoSceneEventTools
