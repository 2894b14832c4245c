#pragma once
#include "match/display/RootGameplay.h"

namespace bingo {

// The scene of the match among the others, of which BingoSceneTools shows one at a time:
//
//     co_await BingoService::SceneGameplay->Load();
//     BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
//     BingoService::Game->InitGameplay(meta, tuning);
class BingoSceneGameplay {
  public:
    static constexpr auto SceneGameplay = "Gameplay";

    Routine<> Load();  // once; from then on it shows every match
    bool IsLoaded() const { return Gameplay && Gameplay->IsLoaded(); }

    Ref<RootGameplay> Gameplay;
};

}  // namespace bingo
