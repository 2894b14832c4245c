#pragma once
#include "foundation/Routine.h"
#include "gameevent/ServiceGameEvent.h"

namespace bingo {

class GameEventLeaderboardPanel;
class MapSceneEvent;

// The scene of an event's map and its HUD. BingoSceneTools shows one scene at a time:
//
//     if (co_await BingoService::SceneMapEvent->DisplayEvent(event))
//         BingoSceneTools::ShowScene(BingoSceneMapEvent::SceneMapEvent);
class BingoSceneMapEvent {
  public:
    static constexpr auto SceneMapEvent = "Event_Map";

    void Load();  // once; its roots stay hidden until the scene is shown
    bool IsLoaded() const { return Scene && Leaderboard; }

    // Loads the scene, and lays the event out on the chapter of its theme, whose bundle must be loaded. On
    // failure, logs why and returns false.
    Routine<bool> DisplayEvent(GameEventPtr event);

    Ref<MapSceneEvent> Scene;
    Ref<GameEventLeaderboardPanel> Leaderboard;
};

}  // namespace bingo
