#include "match/display/BingoSceneGameplay.h"

#include "app/BingoService.h"
#include "app/scene/BingoSceneTools.h"
#include "match/BingoGame.h"

namespace bingo {

Routine<> BingoSceneGameplay::Load() {
    if (IsLoaded())
        co_return;
    if (!Gameplay)
        Gameplay = BingoSceneTools::SetupSceneItem("Templates/Roots/Root_Gameplay", SceneGameplay)
                       .FindBelow<RootGameplay>();
    co_await Gameplay->Load();
    BingoService::Game->Init(Gameplay->View());
}

}  // namespace bingo
