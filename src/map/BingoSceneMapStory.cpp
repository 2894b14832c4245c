#include "map/BingoSceneMapStory.h"

#include "app/scene/BingoSceneTools.h"
#include "map/MapHudController.h"

namespace bingo {

void BingoSceneMapStory::Load() {
    if (!Scene)
        Scene = BingoSceneTools::SetupSceneItem("Templates/Roots/Root_MapStory", SceneMapStory)
                    .FindBelow<MapSceneStory>();
    if (!Hud)
        Hud = BingoSceneTools::SetupSceneItem("Templates/Roots/Root_MapStoryHud", SceneMapStory)
                  .Find<MapHudController>();
    Scene->Init();
}

void BingoSceneMapStory::Show(bool isShowing) {
    Hud->Object().SetActive(isShowing);
    Scene->Object().SetActive(isShowing);
}

}  // namespace bingo
