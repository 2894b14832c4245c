#include "map/BingoSceneMapStory.h"

#include "app/scene/BingoSceneTools.h"

namespace bingo {

void BingoSceneMapStory::Load() {
    if (!Scene)
        Scene = BingoSceneTools::SetupSceneItem("Templates/Roots/Root_MapStory", SceneMapStory)
                    .FindBelow<MapSceneStory>();
    Scene->Init();
}

}  // namespace bingo
