#pragma once
#include "foundation/Routine.h"
#include "gameevent/ServiceGameEvent.h"

namespace bingo {

class GameEventLeaderboardPanel;
class MapSceneEvent;

// The map of an event and its HUD among the other scenes, of which BingoSceneTools shows one at a time:
//
//     if (co_await BingoService::SceneMapEvent->DisplayEvent(event))
//         BingoSceneTools::ShowScene(BingoSceneMapEvent::SceneMapEvent);
class BingoSceneMapEvent {
  public:
    static constexpr auto SceneMapEvent = "Event_Map";

    void Load();  // once; its roots stay hidden until the scene is shown
    bool IsLoaded() const { return Scene && Leaderboard; }

    // Loads, and lays that event out on the chapter of its theme, which must have been fetched. False when
    // that can't be done, and the log says why.
    Routine<bool> DisplayEvent(GameEventPtr event);

    Ref<MapSceneEvent> Scene;
    Ref<GameEventLeaderboardPanel> Leaderboard;
};

}  // namespace bingo
