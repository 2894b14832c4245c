#include "match/display/BingoSceneGameplay.h"

#include "app/BingoSceneTools.h"

namespace bingo {

void BingoSceneGameplay::Load() {
    if (!IsLoaded())
        Gameplay = BingoSceneTools::SetupSceneItem("Templates/Roots/Root_Gameplay", SceneGameplay)
                       .FindBelow<RootGameplay>();
}

}  // namespace bingo
