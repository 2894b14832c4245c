#pragma once
#include "match/display/RootGameplay.h"

namespace bingo {

// The scene of the match among the others, of which one is shown at a time: see BingoSceneTools.
class BingoSceneGameplay {
  public:
    static constexpr auto SceneGameplay = "Gameplay";

    void Load();  // makes its root, once; that has to load its own parts
    bool IsLoaded() const { return bool(Gameplay); }

    Ref<RootGameplay> Gameplay;
};

}  // namespace bingo
