#pragma once
#include "match/display/RootGameplay.h"

namespace bingo {

// The scene of the match. BingoSceneTools shows one scene at a time:
//
//     co_await BingoService::SceneGameplay->Load();
//     BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
//     BingoService::Game->InitGameplay(meta, tuning);
class BingoSceneGameplay {
  public:
    static constexpr auto SceneGameplay = "Gameplay";

    Routine<> Load();  // once; the scene then shows every match
    bool IsLoaded() const { return Gameplay && Gameplay->IsLoaded(); }

    Ref<RootGameplay> Gameplay;
};

}  // namespace bingo
