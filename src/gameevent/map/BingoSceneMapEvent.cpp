#include "gameevent/map/BingoSceneMapEvent.h"

#include "gameevent/map/MapSceneEvent.h"
#include "gameevent/panel/GameEventLeaderboardPanel.h"

namespace bingo {
namespace {

SceneObject& SetupHidden(const std::string& path) {
    SceneObject& root = BingoSceneTools::SetupSceneItem(path, BingoSceneMapEvent::SceneMapEvent);
    root.SetActive(false);
    return root;
}

}  // namespace

void BingoSceneMapEvent::Load() {
    if (!Scene)
        Scene = SetupHidden("Templates/Roots/Root_MapEvent").FindBelow<MapSceneEvent>();
    if (!Leaderboard)
        Leaderboard = SetupHidden("Templates/Roots/Root_MapEventHud").FindBelow<GameEventLeaderboardPanel>();
}

Routine<bool> BingoSceneMapEvent::DisplayEvent(GameEventPtr event) {
    Load();
    co_return co_await Scene->LoadEventMap(std::move(event));
}

}  // namespace bingo
